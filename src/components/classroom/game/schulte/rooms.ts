import type { RoomLayout } from '../shared/roomLayout'
import { cornerButtons } from '../shared/roomLayout'

export const homeRoom = {
  background: 'student/bg_sz.png',
  items: {
    title: { x: 960, y: 240 },
    size3: { x: 580, y: 640, label: '9个数' },
    size4: { x: 960, y: 640, label: '16个数' },
    size5: { x: 1340, y: 640, label: '25个数' },
    close: cornerButtons.close,
    music: cornerButtons.music,
  },
} satisfies RoomLayout

export const tableRoom = { background: 'flop/img/scene.jpg', items: cornerButtons } satisfies RoomLayout
