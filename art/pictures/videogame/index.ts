/** The four games with abacus numbers, each in a world of its own. */
import type { Drawing } from '../kit/drawing'
import { ferriswheel } from './ferriswheel'
import { findfriend } from './findfriend'
import { shootingGames } from './shootingGames'

export const videogame: Record<string, Drawing | string> = {
  ...ferriswheel,
  ...findfriend,
  ...shootingGames,
}
