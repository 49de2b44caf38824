/**
 * The games of 启智游戏. Each game has a folder that is named like its address, with three modules:
 * - `rules.ts`: the rules, without UI code.
 * - `rooms.ts`: the layout of each room. A room is one screen of the game.
 * - `play.ts`: opens the rooms and reacts to taps.
 *
 * Example: a game in which the child has to catch a frog.
 *
 *     // rooms.ts: an item shows the picture with the same name, and can be tapped if it has a label
 *     export const homeRoom = {
 *       background: 'pond/img/home.jpg',
 *       items: { title: { x: 960, y: 200 }, play: { x: 960, y: 800, label: '开始游戏' }, close: cornerButtons.close },
 *     } satisfies RoomLayout
 *     export const waterRoom = { background: 'pond/img/water.jpg', items: cornerButtons } satisfies RoomLayout
 *
 *     // play.ts
 *     export async function startGame(game: Game) {
 *       await game.loadPictures('pond/img/a0.json', homeRoom.background, waterRoom.background)
 *       game.openRoom(homeRoom, { play: openWaterRoom, close: game.closeGame })
 *
 *       async function openWaterRoom() {
 *         const back = () => game.closeRoom()
 *         const { room } = game.openRoom(waterRoom, { back, close: game.closeGame })
 *         const frog = room.addPicture(game.getPicture('frog'), 300, 700)
 *         await room.animate(frog, { x: 1500, duration: 2 })
 *         room.addTapTarget(frog, '青蛙', () => game.showResult({ value: 'victory', menu: back, again() {
 *           back()
 *           void openWaterRoom()
 *         } }))
 *       }
 *     }
 *
 * When a room is closed, its timers and animations are cancelled, and code that awaits them doesn't continue. So a game
 * needs no code to stop them.
 *
 * Every game needs a file of its own in `art/pictures`. For this game, it is `pond.ts`, which exports the pictures as
 * `pond`. The tile for the list of games is drawn in `art/pictures/gameListTiles.ts`.
 *
 * If a room or the list uses a picture that doesn't exist, the build fails. If only `play.ts` uses the missing picture,
 * `game.getPicture` throws an error while the game is played.
 */
import type { Game } from './shared/game'

export interface GameEntry {
  /** The last part of the game's address, also the name of its folder and of its module in `art/pictures`. */
  id: string
  title: string
  /** The name of the picture in the list of games. Without it, the game isn't in the list, but its address works. */
  tile?: string
  music?: string
  /** Loads the code of the game. Its `startGame` loads the pictures of the first room, and opens this room. */
  load: () => Promise<{ startGame: (game: Game) => Promise<void> }>
}

/** All games, in the order of the list of games. */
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
