import type { RoomLayout } from '../shared/roomLayout'
import type { Difficulty } from './rules'
import { cornerButtons } from '../shared/roomLayout'
import { levels } from './rules'

/** The matching game 影像连连看 has the same background. */
const background = 'student/bg_yxllk.png'

export const homeRoom = {
  background,
  items: {
    title: { x: 960, y: 190 },
    pearl: { x: 960, y: 545, isFloating: true },
    play: { x: 960, y: 900, label: '开始游戏' },
    close: cornerButtons.close,
  },
} satisfies RoomLayout

/** Creates the room in which the child selects a level. It has 24 positions. Positions without a level show a lock. */
function createLevelRoom(difficulty: Difficulty): RoomLayout {
  const levelItems = Array.from({ length: 24 }, (_, index) => {
    const position = { x: 372 + index % 8 * 168, y: 450 + Math.floor(index / 8) * 195 }
    return [`level${index + 1}`, index < levels[difficulty].length ? { ...position, label: `第${index + 1}关` } : { ...position, picture: 'locked' }]
  })
  return { background, items: { title: { x: 960, y: 190 }, ...Object.fromEntries(levelItems), back: cornerButtons.back, close: cornerButtons.close } }
}

export const levelRooms = { simple: createLevelRoom('simple'), medium: createLevelRoom('medium'), difficulties: createLevelRoom('difficulties') }

export const shellRoom = { background, items: { back: cornerButtons.back, close: cornerButtons.close } } satisfies RoomLayout
