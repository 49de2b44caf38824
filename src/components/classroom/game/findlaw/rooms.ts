import type { RoomLayout } from '../shared/roomLayout'
import type { QuestionType } from './rules'
import { cornerButtons, roomWidth } from '../shared/roomLayout'

export const homeRoom = {
  background: 'findlaw/img/home.jpg',
  items: {
    title: { x: 960, y: 270 },
    numbers: { x: 580, y: 700, label: '数字' },
    graphics: { x: 960, y: 700, label: '图形' },
    image: { x: 1340, y: 700, label: '图案' },
    close: cornerButtons.close,
  },
} satisfies RoomLayout

export const questionRoom = { background: 'findlaw/img/scene.jpg', items: cornerButtons } satisfies RoomLayout

export interface EntryLayout {
  y: number
  /** The distance between the centres of two neighbouring entries. */
  distance: number
  /** The picture behind each entry. */
  frame?: string
  /** The font size of a number, or the scale of a picture. */
  size: number
  /** The vertical distance of a number from the centre of its entry. */
  textY?: number
  textColour?: string
}

/** The layout of the row that the child must complete, and of the options below this row. */
export const entryLayouts: Record<QuestionType, { row: EntryLayout, options: EntryLayout }> = {
  numbers: {
    row: { y: 430, distance: 300, frame: 'egg', size: 100, textY: 24 },
    options: { y: 850, distance: 240, frame: 'bubble', size: 72, textY: -4, textColour: '#FFFFFF' },
  },
  graphics: {
    row: { y: 400, distance: 350, frame: 'board', size: 1.1 },
    options: { y: 850, distance: 276, frame: 'box', size: 0.95 },
  },
  image: {
    row: { y: 400, distance: 180, size: 0.44 },
    options: { y: 830, distance: 270, size: 0.6 },
  },
}

/** Returns the `x` of an entry's centre. The entries together are centred in the room. */
export const calculateEntryCentreX = (entryIndex: number, entryCount: number, { distance }: EntryLayout): number => roomWidth / 2 + (entryIndex - (entryCount - 1) / 2) * distance
