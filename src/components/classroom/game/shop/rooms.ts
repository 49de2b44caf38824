import type { RoomPlan } from '../kit/plan'
import { signs } from '../kit/plan'

const ground = 'shop/bg.jpg'

export const homeRoom = {
  ground,
  things: {
    apple: { picture: 'shop/apple.png', x: 165, y: 470, alive: true },
    cake: { picture: 'shop/cake.png', x: 170, y: 800, alive: true },
    milk: { picture: 'shop/milk-carton.png', x: 1755, y: 480, alive: true },
    donut: { picture: 'shop/donut.png', x: 1750, y: 800, alive: true },
    counter: { x: 960, y: 640 },
    title: { x: 960, y: 345 },
    primary: { x: 560, y: 640, label: '初级' },
    intermediate: { x: 960, y: 640, label: '中级' },
    advanced: { x: 1360, y: 640, label: '高级' },
    close: signs.close,
  },
} satisfies RoomPlan

/** The room in which the child learns the shopping list by heart. */
export const listRoom = { ground, things: { back: signs.back } } satisfies RoomPlan

export const shelfRoom = {
  ground,
  things: {
    shelf: { x: 610, y: 590 },
    basket: { x: 1480, y: 520 },
    again: { x: 1325, y: 985, label: '重选' },
    done: { x: 1635, y: 985, label: '确定' },
    back: signs.back,
  },
} satisfies RoomPlan
