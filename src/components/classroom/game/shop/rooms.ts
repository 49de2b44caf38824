/*
 * Describes the three rooms of the shopping game as data: the start room, the room with the list
 * and the room with the shelf. `play.ts` opens them and connects tap handlers by item name, so a
 * renamed button also needs a new handler name there.
 */
import type { RoomLayout } from '../shared/roomLayout'
import { cornerButtons } from '../shared/roomLayout'

const background = 'shop/bg.jpg'

/**
 * The order matters: `counter` has the same centre as `intermediate` and must come before the
 * level buttons, or it would cover them. The level buttons are named like the keys of `levels`,
 * because `play.ts` looks up their positions by level to place the best times below them.
 */
export const homeRoom = {
  background,
  items: {
    apple: { picture: 'shop/apple.png', x: 165, y: 470, isFloating: true },
    cake: { picture: 'shop/cake.png', x: 170, y: 800, isFloating: true },
    milk: { picture: 'shop/milk-carton.png', x: 1755, y: 480, isFloating: true },
    donut: { picture: 'shop/donut.png', x: 1750, y: 800, isFloating: true },
    counter: { x: 960, y: 640 },
    title: { x: 960, y: 345 },
    primary: { x: 560, y: 640, label: '初级' },
    intermediate: { x: 960, y: 640, label: '中级' },
    advanced: { x: 1360, y: 640, label: '高级' },
    close: cornerButtons.close,
  },
} satisfies RoomLayout

/** The room in which the child learns the shopping list by heart. */
export const listRoom = { background, items: { back: cornerButtons.back } } satisfies RoomLayout

/**
 * The products aren't listed here, because they change with each purchase. `openShelfRoom` adds
 * them after these items, so they appear in front of the shelf and the basket.
 */
export const shelfRoom = {
  background,
  items: {
    shelf: { x: 610, y: 590 },
    basket: { x: 1480, y: 520 },
    again: { x: 1325, y: 985, label: '重选' },
    done: { x: 1635, y: 985, label: '确定' },
    back: cornerButtons.back,
  },
} satisfies RoomLayout
