/** The layout of a room (one screen of a game) as data. The build checks that all pictures of a layout exist. */

/** The size of every room in canvas units. All positions and sizes in the games use these units. */
export const [roomWidth, roomHeight] = [1920, 1080]

export interface ItemLayout {
  /** The name of the item's picture. By default, the name of the item. */
  picture?: string
  /** The centre of the item. */
  x: number
  y: number
  /** The text for screen readers. Only an item with a label can be tapped. */
  label?: string
  /** The item slowly moves up and down for about 20 seconds after the room has opened. */
  isFloating?: true
  /** A tap on the item also switches the music on or off. Its picture shows whether the music is on. */
  isMusicButton?: true
}

export interface RoomLayout<Name extends string = string> {
  /** The name of the background picture. */
  background: string
  /** The items of the room by name. Later items cover earlier items. */
  items: Record<Name, ItemLayout>
}

/** The buttons in the upper corners of many rooms. */
export const cornerButtons = {
  close: { x: 1845, y: 75, label: '关闭' },
  back: { x: 75, y: 75, label: '返回' },
  music: { x: 1735, y: 75, label: '音乐', isMusicButton: true },
} satisfies Record<string, ItemLayout>
