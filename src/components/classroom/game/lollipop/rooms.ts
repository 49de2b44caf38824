import type { RoomPlan } from '../kit/plan'
import type { Difficulty } from './rules'
import { signs } from '../kit/plan'
import { levels } from './rules'

const ground = 'student/bg_yxllk.png'

export const homeRoom = {
  ground,
  things: {
    title: { x: 960, y: 190 },
    pearl: { x: 960, y: 545, alive: true },
    play: { x: 960, y: 900, label: '开始游戏' },
    close: signs.close,
  },
} satisfies RoomPlan

/** Creates the room in which the child selects a level. It has 24 buttons. Buttons without a level show a lock. */
function createLevelRoom(difficulty: Difficulty): RoomPlan {
  const levelButtons = Array.from({ length: 24 }, (_, index) => {
    const position = { x: 372 + index % 8 * 168, y: 450 + Math.floor(index / 8) * 195 }
    return [`level${index + 1}`, index < levels[difficulty].length ? { ...position, label: `第${index + 1}关` } : { ...position, picture: 'locked' }]
  })
  return { ground, things: { title: { x: 960, y: 190 }, ...Object.fromEntries(levelButtons), back: signs.back, close: signs.close } }
}

export const levelRooms = { simple: createLevelRoom('simple'), medium: createLevelRoom('medium'), difficulties: createLevelRoom('difficulties') }

export const shellRoom = { ground, things: { back: signs.back, close: signs.close } } satisfies RoomPlan
