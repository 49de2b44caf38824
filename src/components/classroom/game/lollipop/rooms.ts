import type { RoomPlan } from '../kit/plan'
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

/** Three rows of eight. */
const levelThings = Object.fromEntries(levels.map((_, i) =>
  [`level${i + 1}`, { x: 372 + i % 8 * 168, y: 450 + Math.floor(i / 8) * 195, label: `第${i + 1}关` }]))

export const levelRoom: RoomPlan = {
  ground,
  things: { title: { x: 960, y: 190 }, ...levelThings, back: signs.back, close: signs.close },
}

export const shellRoom = { ground, things: { back: signs.back, close: signs.close } } satisfies RoomPlan
