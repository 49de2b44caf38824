import type { RoomPlan } from '../kit/plan'
import { signs } from '../kit/plan'

export const homeRoom = {
  ground: 'flop/img/home.jpg',
  things: {
    title: { x: 960, y: 225 },
    cat: { x: 175, y: 850, alive: true },
    frog: { x: 1745, y: 850, alive: true },
    bushLeft: { picture: 'bush', x: 120, y: 985 },
    bushRight: { picture: 'bush', x: 1800, y: 985 },
    picture: { x: 600, y: 570, label: '图片' },
    word: { x: 960, y: 570, label: '文字' },
    sound: { x: 1320, y: 570, label: '声音' },
    primary: { x: 560, y: 890, label: '初级' },
    intermediate: { x: 960, y: 890, label: '中级' },
    advanced: { x: 1360, y: 890, label: '高级' },
    close: signs.close,
    music: signs.music,
  },
} satisfies RoomPlan

export const cardRoom = {
  ground: 'flop/img/scene.jpg',
  things: {
    close: signs.close,
    music: signs.music,
  },
} satisfies RoomPlan
