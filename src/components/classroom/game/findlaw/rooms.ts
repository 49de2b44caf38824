import type { RoomPlan } from '../kit/plan'
import type { Kind } from './rules'
import { roomWidth, signs } from '../kit/plan'

export const homeRoom = {
  ground: 'findlaw/img/home.jpg',
  things: {
    title: { x: 960, y: 270 },
    numbers: { x: 580, y: 700, label: '数字' },
    graphics: { x: 960, y: 700, label: '图形' },
    image: { x: 1340, y: 700, label: '图案' },
    close: signs.close,
  },
} satisfies RoomPlan

export const questionRoom = { ground: 'findlaw/img/scene.jpg', things: signs } satisfies RoomPlan

interface EntryLayout {
  y: number
  /** The distance between the centres of two neighbouring entries. */
  pitch: number
  /** The picture behind each entry. */
  frame?: string
  /** The font size of a number, or the scale of a picture. */
  size: number
}

/** The layout of the row that the child must complete, and of the options below this row. */
export const lines: Record<Kind, { row: EntryLayout, options: EntryLayout }> = {
  numbers: {
    row: { y: 430, pitch: 300, frame: 'egg', size: 100 },
    options: { y: 850, pitch: 240, frame: 'bubble', size: 72 },
  },
  graphics: {
    row: { y: 400, pitch: 350, frame: 'board', size: 1.1 },
    options: { y: 850, pitch: 276, frame: 'box', size: 0.95 },
  },
  image: {
    row: { y: 400, pitch: 180, size: 0.44 },
    options: { y: 830, pitch: 270, size: 0.6 },
  },
}

/** Returns the centre of an entry in a row of `count` entries. The row is centred in the room. */
export const middle = (index: number, count: number, { pitch: distance }: EntryLayout): number => roomWidth / 2 + (index - (count - 1) / 2) * distance
