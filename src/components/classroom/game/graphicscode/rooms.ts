/*
 * Lays out the three screens of the game as data: one to start, one to learn the pairs, and one to
 * find them again.
 */
import type { RoomLayout } from '../shared/roomLayout'
import { cornerButtons } from '../shared/roomLayout'

/**
 * The shapes and the title have no label, so only `play` and `close` can be tapped.
 */
export const homeRoom = {
  background: 'graphicscode/img/home.jpg',
  items: {
    circle: { x: 300, y: 560, isFloating: true },
    square: { x: 640, y: 600, isFloating: true },
    triangle: { x: 1280, y: 600, isFloating: true },
    star: { x: 1620, y: 560, isFloating: true },
    title: { x: 960, y: 300 },
    play: { x: 960, y: 830, label: '开始游戏' },
    close: cornerButtons.close,
  },
} satisfies RoomLayout

/** The room in which the child learns the pairs of pictures by heart. */
export const learningRoom = {
  background: 'graphicscode/img/scene.jpg',
  items: {
    primary: { x: 672, y: 953, label: '初级' },
    intermediate: { x: 960, y: 953, label: '中级' },
    advanced: { x: 1248, y: 953, label: '高级' },
    start: { x: 1612, y: 953, label: '开始' },
    ...cornerButtons,
  },
} satisfies RoomLayout

/**
 * Shares the learning background, which `startGame` has already loaded. `openSearchRoom` adds the
 * pictures to tap, since they depend on the learned pairs.
 */
export const searchRoom = { background: learningRoom.background, items: cornerButtons } satisfies RoomLayout
