import type { RoomLayout } from '../shared/roomLayout'
import { cornerButtons } from '../shared/roomLayout'

const background = 'magicmirror/img/gallery.jpg'
const title = { x: 960, y: 150 }

export const homeRoom = {
  background,
  items: {
    title,
    cat: { x: 730, y: 460 },
    otherCat: { x: 1190, y: 460 },
    primary: { x: 560, y: 820, label: '初级，3处不同' },
    intermediate: { x: 960, y: 820, label: '中级，5处不同' },
    advanced: { x: 1360, y: 820, label: '高级，8处不同' },
    close: cornerButtons.close,
  },
} satisfies RoomLayout

/** The room in which the child selects a scene. The scenes are added when the room is opened. */
export const sceneListRoom = { background, items: { title, ...cornerButtons } } satisfies RoomLayout

/** Returns the positions and labels of the scene buttons. There are four buttons in each row. */
export function createSceneButtonLayouts(sceneNames: readonly string[]): RoomLayout['items'] {
  return Object.fromEntries(sceneNames.map((sceneName, index) =>
    [sceneName, { x: 375 + index % 4 * 390, y: 430 + Math.floor(index / 4) * 360, label: `第${index + 1}张图` }]))
}

export const searchRoom = {
  background: 'magicmirror/img/pair.jpg',
  items: {
    advice: { x: 960, y: 72 },
    ...cornerButtons,
  },
} satisfies RoomLayout

/** The layout of the two square pictures: the left edge of each picture, and the top edge and the size of both. */
export const pictureLayout = { left: 150, right: 970, top: 140, size: 800 }
