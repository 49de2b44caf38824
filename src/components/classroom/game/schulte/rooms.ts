import type { RoomPlan } from '../kit/plan'
import { signs } from '../kit/plan'

export const homeRoom = {
  ground: 'student/bg_sz.png',
  things: {
    title: { x: 960, y: 240 },
    size3: { x: 580, y: 640, label: '9个数' },
    size4: { x: 960, y: 640, label: '16个数' },
    size5: { x: 1340, y: 640, label: '25个数' },
    close: signs.close,
    music: signs.music,
  },
} satisfies RoomPlan

export const tableRoom = { ground: 'flop/img/scene.jpg', things: signs } satisfies RoomPlan
