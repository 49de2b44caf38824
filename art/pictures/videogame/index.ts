/** The four games with abacus numbers, each in a world of its own. */
import type { Drawing } from '../kit/drawing'
import { ferriswheel } from './ferriswheel'

export const videogame: Record<string, Drawing | string> = {
  ...ferriswheel,
}
