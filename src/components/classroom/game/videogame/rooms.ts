/** The rooms of the four mini-games, with the items that all mini-games have. Each mini-game adds its own pictures. */
import type { RoomLayout } from '../shared/roomLayout'
import type { MiniGameName } from './rules'
import { heartItems } from '../shared/hearts'
import { cornerButtons } from '../shared/roomLayout'

export const homeRoom = {
  background: 'videogame/img/home.jpg',
  items: {
    title: { x: 960, y: 250 },
    ferriswheel: { x: 390, y: 620, label: '摩天轮' },
    findfriend: { x: 770, y: 620, label: '小象打怪兽' },
    shooting_games: { x: 1150, y: 620, label: '恐龙蛋' },
    maze: { x: 1530, y: 620, label: '迷宫' },
    close: cornerButtons.close,
    music: cornerButtons.music,
  },
} satisfies RoomLayout

function createRoomPerMiniGame<Layout extends RoomLayout>(createRoom: (miniGameName: MiniGameName) => Layout) {
  return { ferriswheel: createRoom('ferriswheel'), findfriend: createRoom('findfriend'), shooting_games: createRoom('shooting_games'), maze: createRoom('maze') }
}

/** The rooms in which the child chooses the settings and starts the mini-game. */
export const settingsRooms = createRoomPerMiniGame(miniGameName => ({
  background: `videogame/img/${miniGameName}_back.jpg`,
  items: {
    start: { x: 960, y: 990, label: '开始', isFloating: true },
    close: cornerButtons.close,
    music: cornerButtons.music,
  },
}))

export const gameRooms = createRoomPerMiniGame(miniGameName => ({
  background: `videogame/img/${miniGameName}_game.jpg`,
  items: {
    ...heartItems,
    ...cornerButtons,
  },
}))

export const readAloudButtonPosition = { x: 460, y: 75 }
