/** Pictures of 数字乐园, the four games with abacus numbers. Each game has its own landscape. */
import type { Drawing } from '../kit/drawing'
import { atlas } from '../kit/atlas'
import { choice, life, readers, signs, tile, title } from '../kit/game'
import { at, box, clip, flat, group } from '../kit/shape'
import { cabin, ferriswheel, stand, wheel } from './ferriswheel'
import { findfriend, hero, monster } from './findfriend'
import { maze, pathways } from './maze'
import { park } from './park'
import { mother, nest, shootingGames, whole } from './shootingGames'

const ferrisWheelWithCabins = group(
  at(0, 0, 1, stand),
  wheel,
  ...Array.from({ length: 8 }, (_, i) => at(360 * Math.sin(i * Math.PI / 4), -360 * Math.cos(i * Math.PI / 4), 1, cabin)),
)

/** Draws the picture on a game's tile: figures from the game on coloured ground. */
const drawTileScene = (groundColour: string, picture: string) => clip(box(-151, -151, 302, 302, 28), group(flat(box(-166, 70, 332, 90), groundColour), picture))

export const videogame: Record<string, Drawing | string> = {
  'videogame/img/home.jpg': park,
  ...ferriswheel,
  ...findfriend,
  ...shootingGames,
  ...maze,
  ...atlas('videogame/img/a0', {
    ...signs,
    ...readers,
    title: title('数字乐园', '#FF8A4C'),
    heart: life,
    start: choice('开始', '#FF8A4C', 340),
    ferriswheel: tile('摩天轮', '#9FD8F5', drawTileScene('#A9DE86', at(0, -8, 0.3, ferrisWheelWithCabins)), 350, 420),
    findfriend: tile('小象打怪兽', '#C9B5F7', drawTileScene('#A5DB93', at(-84, 120, 0.33, hero('calm')) + at(68, 128, 0.39, monster('calm'))), 350, 420),
    shooting_games: tile('恐龙蛋', '#FFE08A', drawTileScene('#A9DE86', at(64, 124, 0.56, mother('glad')) + at(-84, 112, 0.62, nest + at(0, -120, 1, whole(2)))), 350, 420),
    maze: tile('迷宫', '#B5E08A', drawTileScene('#A9DE86', pathways), 350, 420),
  }),
}
