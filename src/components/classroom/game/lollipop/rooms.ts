import type { RoomPlan } from '../kit/plan'
import type { Difficulty } from './rules'
import { signs } from '../kit/plan'
import { levels } from './rules'

/** The sea that the matching game has, too. */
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

/** Three rows of eight; the places without a level are locked. */
function levelRoom(difficulty: Difficulty): RoomPlan {
  const places = Array.from({ length: 24 }, (_, i) => {
    const place = { x: 372 + i % 8 * 168, y: 450 + Math.floor(i / 8) * 195 }
    return [`level${i + 1}`, i < levels[difficulty].length ? { ...place, label: `第${i + 1}关` } : { ...place, picture: 'locked' }]
  })
  return { ground, things: { title: { x: 960, y: 190 }, ...Object.fromEntries(places), back: signs.back, close: signs.close } }
}

export const levelRooms = { simple: levelRoom('simple'), medium: levelRoom('medium'), difficulties: levelRoom('difficulties') }

export const shellRoom = { ground, things: { back: signs.back, close: signs.close } } satisfies RoomPlan
