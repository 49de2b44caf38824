import type { RoomPlan } from '../kit/plan'
import { signs } from '../kit/plan'

export const homeRoom = {
  ground: 'graphicscode/img/home.jpg',
  things: {
    circle: { x: 300, y: 560, alive: true },
    square: { x: 640, y: 600, alive: true },
    triangle: { x: 1280, y: 600, alive: true },
    star: { x: 1620, y: 560, alive: true },
    title: { x: 960, y: 300 },
    play: { x: 960, y: 830, label: '开始游戏' },
    close: signs.close,
  },
} satisfies RoomPlan

/** The room in which the child learns the pairs of pictures by heart. */
export const tableRoom = {
  ground: 'graphicscode/img/scene.jpg',
  things: {
    primary: { x: 672, y: 953, label: '初级' },
    intermediate: { x: 960, y: 953, label: '中级' },
    advanced: { x: 1248, y: 953, label: '高级' },
    start: { x: 1612, y: 953, label: '开始' },
    ...signs,
  },
} satisfies RoomPlan

export const boardRoom = { ground: tableRoom.ground, things: signs } satisfies RoomPlan
