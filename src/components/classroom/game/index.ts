/**
 * The games of 启智游戏. Each is a folder named by its address: rules that know no screen, rooms that say what stands
 * where, and a script that plays. A pond in which a frog wants to be caught:
 *
 *     // rooms.ts: a thing shows the picture of its name, and takes taps if it has a label
 *     export const homeRoom = {
 *       ground: 'pond/img/home.jpg',
 *       things: { title: { x: 960, y: 200 }, play: { x: 960, y: 800, label: '开始游戏' }, close: signs.close },
 *     } satisfies RoomPlan
 *     export const waterRoom = { ground: 'pond/img/water.jpg', things: signs } satisfies RoomPlan
 *
 *     // play.ts
 *     export async function play(game: Game) {
 *       await game.load(game.life, 'pond/img/a0.json', homeRoom.ground, waterRoom.ground)
 *       game.open(homeRoom, { play: begin, close: game.close })
 *
 *       async function begin() {
 *         const back = () => game.leave()
 *         const { room } = game.open(waterRoom, { back, close: game.close })
 *         const frog = room.show(game.picture('frog'), 300, 700)
 *         await room.move(frog, { x: 1500, duration: 2 })
 *         room.touch(frog, '青蛙', () => game.finish({ value: 'victory', menu: back, again() {
 *           back()
 *           void begin()
 *         } }))
 *       }
 *     }
 *
 * Whatever a script waits for ends with its room, so nothing has to be stopped or asked afterwards. The pictures are
 * drawn in `art/pictures/pond.ts`, the tile of the list among them. The build fails where a room or the list names one
 * that nobody has drawn; where a script does, `game.picture` fails as it is played.
 */
import type { Game } from './kit/game'

export interface GameEntry {
  /** Its address, and the name of its folder and of its pictures. */
  id: string
  title: string
  /** The picture of its tile; without one, only its address leads to it. */
  tile?: string
  music?: string
  /** `play` loads what the first room needs, and opens it. */
  load: () => Promise<{ play: (game: Game) => Promise<void> }>
}

/** In the order of their list. */
export const games: GameEntry[] = [
  { id: 'graphicscode', title: '图形编码', tile: 'tuxingbianma', music: 'game_bgm2', load: () => import('./graphicscode/play') },
  { id: 'fish', title: '钓鱼', tile: 'diaoyu', music: 'game_bgm1', load: () => import('./fish/play') },
  { id: 'magicmirror', title: '找不同', tile: 'mojing', music: 'game_bgm4', load: () => import('./magicmirror/play') },
  { id: 'lollipop', title: '找珍珠', tile: 'bangbangtang', music: 'game_bgm3', load: () => import('./lollipop/play') },
  { id: 'findlaw', title: '找规律', tile: 'guilv', music: 'game_bgm5', load: () => import('./findlaw/play') },
  { id: 'flop', title: '翻翻乐', tile: 'fanfanle', music: 'game_bgm2', load: () => import('./flop/play') },
  { id: 'shop', title: '记忆超市', tile: 'shop', load: () => import('./shop/play') },
  { id: 'schulte', title: '舒尔特方格', tile: 'schulte', music: 'game_bgm4', load: () => import('./schulte/play') },
  { id: 'videogame', title: '数字乐园', music: 'game_bgm6', load: () => import('./videogame/play') },
]
