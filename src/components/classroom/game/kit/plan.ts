/** Where things stand in a room, as data. The pictures are held against it when they are made. */

/** The size of every room, in the units of its places. */
export const [roomWidth, roomHeight] = [1920, 1080]

export interface Thing {
  /** Its own name unless it says another. */
  picture?: string
  x: number
  y: number
  /** What can be tapped says so to those who don't see it. */
  label?: string
  /** Never quite still. */
  alive?: true
}

/** The later things lie above. */
export interface RoomPlan<Name extends string = string> {
  ground: string
  things: Record<Name, Thing>
}

/** The signs that several rooms have in their upper corner. */
export const signs = {
  close: { x: 1845, y: 75, label: '关闭' },
  back: { x: 75, y: 75, label: '返回' },
  music: { x: 1735, y: 75, label: '音乐' },
}
