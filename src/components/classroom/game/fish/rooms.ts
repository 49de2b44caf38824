import type { RoomLayout } from '../shared/roomLayout'
import { heartItems } from '../shared/hearts'
import { cornerButtons } from '../shared/roomLayout'

export const homeRoom = {
  background: 'fisherman/img/pond.jpg',
  items: {
    title: { x: 620, y: 170 },
    colours: { x: 560, y: 640, label: '认识颜色' },
    forms: { x: 960, y: 640, label: '认识图形' },
    play: { x: 1360, y: 640, label: '开始游戏', isFloating: true },
    close: cornerButtons.close,
  },
} satisfies RoomLayout

const createLearningRoom = (background: string) => ({ background, items: { back: cornerButtons.back, close: cornerButtons.close } }) satisfies RoomLayout
export const colourRoom = createLearningRoom('fisherman/img/colours.jpg')
export const shapeRoom = createLearningRoom('fisherman/img/forms.jpg')

export const pondRoom = {
  background: homeRoom.background,
  items: {
    board: { x: 640, y: 165 },
    ...heartItems,
    ...cornerButtons,
  },
} satisfies RoomLayout

/** The positions at which the ten fish stop swimming. */
export const fishPositions = [[0.08, 0.7], [0.2, 0.5], [0.2, 0.8], [0.36, 0.74], [0.4, 0.5], [0.6, 0.64], [0.6, 0.85], [0.76, 0.5], [0.76, 0.8], [0.82, 0.65]]
  .map(([x, y]) => ({ x: x! * 1920, y: y! * 1080 }))
/** The tip of the fishing rod. */
export const rodTipPosition = { x: 967, y: 132 }
/** The position of the hook while no fish is being caught. */
export const hookRestPosition = { x: 935, y: 440 }
