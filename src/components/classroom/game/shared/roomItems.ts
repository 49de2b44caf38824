import type { GameFiles } from './gameFiles'
import type { MusicSwitch } from './musicSwitch'
import type { Room, RoomItem } from './room'
import type { ItemLayout } from './roomLayout'

/** The functions that are called when an item is tapped, by the item's name. */
export type TapHandlers<Name extends string> = Partial<Record<Name, () => void>>

/** The parts of a game that its items need. */
interface ItemResources {
  files: GameFiles
  music: MusicSwitch
}

function addItem({ files, music }: ItemResources, room: Room, name: string, layout: ItemLayout, tapHandler?: () => void): RoomItem {
  const { picture = name, x, y, label, isMusicButton } = layout
  const sprite = room.addPicture(files.getPicture(picture), x, y)
  if (isMusicButton)
    music.addButton(sprite, { on: files.getPicture('music'), off: files.getPicture('silence') }, room.life)

  const canBeTapped = tapHandler || isMusicButton
  if (!label || !canBeTapped)
    return { sprite }
  const target = room.addTapTarget(sprite, label, () => {
    tapHandler?.()
    if (isMusicButton)
      music.toggle()
  })
  return { sprite, target }
}

/**
 * Adds the items of a layout to a room. An item can be tapped if it has a label and a tap handler. A music button needs
 * no tap handler.
 */
export function addRoomItems<Name extends string>(
  resources: ItemResources,
  room: Room,
  layouts: Record<Name, ItemLayout>,
  tapHandlers: TapHandlers<Name>,
): Record<Name, RoomItem> {
  const items: Partial<Record<Name, RoomItem>> = {}
  const names = Object.keys(layouts) as Name[]
  for (const [index, name] of names.entries()) {
    const item = addItem(resources, room, name, layouts[name], tapHandlers[name])
    items[name] = item
    // Items move at different speeds, so that they don't all move together.
    if (layouts[name].isFloating)
      room.startFloating(item.sprite, -14, 1.1 + index % 3 * 0.17)
  }
  return items as Record<Name, RoomItem>
}
