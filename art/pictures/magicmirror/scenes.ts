/** The scenes by their names, in the order of their choice. */
import type { Scene } from './scene'
import { farm } from './farm'
import { park } from './park'

export const scenes: Record<string, Scene> = {
  park,
  farm,
}
