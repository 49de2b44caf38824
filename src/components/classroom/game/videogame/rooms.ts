/** The rooms of the four mini-games, with the items that all mini-games have. Each mini-game adds its own pictures. */
import type { RoomPlan } from '../kit/plan'
import type { WorldName } from './rules'
import { signs } from '../kit/plan'

export const homeRoom = {
  ground: 'videogame/img/home.jpg',
  things: {
    title: { x: 960, y: 250 },
    ferriswheel: { x: 390, y: 620, label: '摩天轮' },
    findfriend: { x: 770, y: 620, label: '小象打怪兽' },
    shooting_games: { x: 1150, y: 620, label: '恐龙蛋' },
    maze: { x: 1530, y: 620, label: '迷宫' },
    close: signs.close,
    music: signs.music,
  },
} satisfies RoomPlan

function createRoomPerMiniGame<Layout extends RoomPlan>(createRoom: (miniGameName: WorldName) => Layout) {
  return { ferriswheel: createRoom('ferriswheel'), findfriend: createRoom('findfriend'), shooting_games: createRoom('shooting_games'), maze: createRoom('maze') }
}

/** The rooms in which the child chooses the settings and starts the mini-game. */
export const setUpRooms = createRoomPerMiniGame(miniGameName => ({
  ground: `videogame/img/${miniGameName}_back.jpg`,
  things: {
    start: { x: 960, y: 990, label: '开始', alive: true },
    close: signs.close,
    music: signs.music,
  },
}))

export const gameRooms = createRoomPerMiniGame(miniGameName => ({
  ground: `videogame/img/${miniGameName}_game.jpg`,
  things: {
    heart1: { picture: 'heart', x: 185, y: 75 },
    heart2: { picture: 'heart', x: 262, y: 75 },
    heart3: { picture: 'heart', x: 339, y: 75 },
    ...signs,
  },
}))

export const speakerSpot = { x: 460, y: 75 }
