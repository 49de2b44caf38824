import type { RoomPlan } from '../kit/plan'
import { signs } from '../kit/plan'

const ground = 'magicmirror/img/gallery.jpg'
const title = { x: 960, y: 150 }

export const homeRoom = {
  ground,
  things: {
    title,
    cat: { x: 730, y: 460 },
    otherCat: { x: 1190, y: 460 },
    primary: { x: 560, y: 820, label: '初级，3处不同' },
    intermediate: { x: 960, y: 820, label: '中级，5处不同' },
    advanced: { x: 1360, y: 820, label: '高级，8处不同' },
    close: signs.close,
  },
} satisfies RoomPlan

export const choiceRoom = { ground, things: { title, ...signs } } satisfies RoomPlan

/** There the scenes hang in rows of four. */
export function hung(scenes: readonly string[]) {
  return Object.fromEntries(scenes.map((scene, i) =>
    [scene, { x: 375 + i % 4 * 390, y: 430 + Math.floor(i / 4) * 360, label: `第${i + 1}张图` }]))
}

export const pairRoom = {
  ground: 'magicmirror/img/pair.jpg',
  things: {
    advice: { x: 960, y: 72 },
    ...signs,
  },
} satisfies RoomPlan

/** The upper left corners of the two pictures, and their size. */
export const pair = { left: 150, right: 970, top: 140, side: 800 }
