/** The scenes by their names, in the order of their choice. */
import type { Scene } from './scene'

export const scenes: Record<string, Scene> = {}
