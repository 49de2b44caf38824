/*
 * Places the backgrounds, decorations and buttons of the pairs game's two screens as plain data,
 * without any behaviour.
 */
import type { RoomLayout } from '../shared/roomLayout'
import { cornerButtons } from '../shared/roomLayout'

/**
 * Both bushes draw one picture, so they name it with `picture`. The item called `picture` is a
 * button, not that option.
 */
export const homeRoom = {
  background: 'flop/img/home.jpg',
  items: {
    title: { x: 960, y: 225 },
    cat: { x: 175, y: 850, isFloating: true },
    frog: { x: 1745, y: 850, isFloating: true },
    bushLeft: { picture: 'bush', x: 120, y: 985 },
    bushRight: { picture: 'bush', x: 1800, y: 985 },
    picture: { x: 600, y: 570, label: '图片' },
    word: { x: 960, y: 570, label: '文字' },
    sound: { x: 1320, y: 570, label: '声音' },
    primary: { x: 560, y: 890, label: '初级' },
    intermediate: { x: 960, y: 890, label: '中级' },
    advanced: { x: 1360, y: 890, label: '高级' },
    close: cornerButtons.close,
    music: cornerButtons.music,
  },
} satisfies RoomLayout

/**
 * The cards aren't listed here because their number depends on the level, from 8 to 24.
 */
export const cardRoom = {
  background: 'flop/img/scene.jpg',
  items: {
    close: cornerButtons.close,
    music: cornerButtons.music,
  },
} satisfies RoomLayout
