/**
 * Loads the pictures of the games, and checks that no picture is missing. The pictures of a game are in the file that
 * has the game's name.
 */
import type { DeferredFile, Drawing } from './shared/drawing'
import type { RoomLayout } from '@/components/classroom/game/shared/roomLayout'
import { games } from '@/components/classroom/game'

type Drawings = Record<string, Drawing | DeferredFile | string>

const loadDrawings = async (id: string): Promise<Drawings> => (await import(`./${id}`))[id]

export async function loadGamePictures(): Promise<Drawings> {
  return Object.assign({}, ...await Promise.all(games.map(({ id }) => loadDrawings(id))))
}

/** Finds the layouts of all rooms (screens of a game) in the exports of a module. */
function findRooms(value: unknown): RoomLayout[] {
  if (typeof value !== 'object' || !value)
    return []
  return 'background' in value && 'items' in value ? [value as RoomLayout] : Object.values(value).flatMap(findRooms)
}

/** Throws an error if a game uses a picture that doesn't exist. */
export async function checkThatGamePicturesExist(drawings: Drawings): Promise<void> {
  for (const { id, tile } of games) {
    const frameLists = Object.values(await loadDrawings(id)).filter(drawing => typeof drawing === 'string')
    const availablePictures = new Set([...Object.keys(drawings), ...frameLists.flatMap(frameList => Object.keys(JSON.parse(frameList).frames))])
    const rooms = findRooms({ ...await import(`../../src/components/classroom/game/${id}/rooms`) })
    const usedPictures = rooms.flatMap(({ background, items }) => [background, ...Object.entries(items).map(([name, { picture = name }]) => picture)])
    if (tile)
      usedPictures.push(`classroom/game_skill/game_ic_${tile}.png`)
    const missingPictures = usedPictures.filter(name => !availablePictures.has(name))
    if (missingPictures.length)
      throw new Error(`The game ${id} shows what isn't drawn in art/pictures: ${[...new Set(missingPictures)].join(', ')}`)
  }
}
