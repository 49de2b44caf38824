/** The scenes by their names, in the order of their choice. */
import type { Scene } from './scene'
import { farm } from './farm'

export const scenes: Record<string, Scene> = { farm }
