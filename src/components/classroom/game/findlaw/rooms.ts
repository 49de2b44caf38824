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

interface Line {
  y: number
  /** From one to the next. */
  pitch: number
  /** What each lies on. */
  frame?: string
  /** Of what lies there. */
  size: number
}

/** The row of a question, and the options below it. */
export const lines: Record<Kind, { row: Line, options: Line }> = {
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

export const middle = (at: number, count: number, { pitch }: Line) => roomWidth / 2 + (at - (count - 1) / 2) * pitch
