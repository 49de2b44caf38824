/** Where things stand in the rooms that all worlds have. What only one of them has stands in `worlds/`. */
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

function inEachWorld<Plan extends RoomPlan>(plan: (world: WorldName) => Plan) {
  return { ferriswheel: plan('ferriswheel'), findfriend: plan('findfriend'), shooting_games: plan('shooting_games'), maze: plan('maze') }
}

/** Here a child chooses how hard it gets, or goes back to the worlds. */
export const setUpRooms = inEachWorld(world => ({
  ground: `videogame/img/${world}_back.jpg`,
  things: {
    start: { x: 960, y: 990, label: '开始', alive: true },
    close: signs.close,
    music: signs.music,
  },
}))

export const gameRooms = inEachWorld(world => ({
  ground: `videogame/img/${world}_game.jpg`,
  things: {
    heart1: { picture: 'heart', x: 185, y: 75 },
    heart2: { picture: 'heart', x: 262, y: 75 },
    heart3: { picture: 'heart', x: 339, y: 75 },
    ...signs,
  },
}))

export const speakerSpot = { x: 460, y: 75 }
