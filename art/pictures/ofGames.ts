/** The pictures of the games, each in a file named like its game, and what the games expect of them. */
import type { Drawing, Made } from './kit/drawing'
import type { RoomPlan } from '@/components/classroom/game/kit/plan'
import { games } from '@/components/classroom/game'

type Drawings = Record<string, Drawing | Made | string>

const drawingsOf = async (id: string): Promise<Drawings> => (await import(`./${id}`))[id]

export async function gamePictures(): Promise<Drawings> {
  return Object.assign({}, ...await Promise.all(games.map(({ id }) => drawingsOf(id))))
}

/** The rooms among what a module exports. */
function roomsIn(exported: unknown): RoomPlan[] {
  if (typeof exported !== 'object' || !exported)
    return []
  return 'ground' in exported && 'things' in exported ? [exported as RoomPlan] : Object.values(exported).flatMap(roomsIn)
}

/** Fails where a game shows something that nobody has drawn. */
export async function checkGames(drawings: Drawings) {
  for (const { id, tile } of games) {
    const lists = Object.values(await drawingsOf(id)).filter(drawing => typeof drawing === 'string')
    const drawn = new Set([...Object.keys(drawings), ...lists.flatMap(list => Object.keys(JSON.parse(list).frames))])
    const rooms = roomsIn({ ...await import(`../../src/components/classroom/game/${id}/rooms`) })
    const shown = rooms.flatMap(({ ground, things }) => [ground, ...Object.entries(things).map(([name, { picture = name }]) => picture)])
    if (tile)
      shown.push(`classroom/game_skill/game_ic_${tile}.png`)
    const missing = shown.filter(name => !drawn.has(name))
    if (missing.length)
      throw new Error(`The game ${id} shows what isn't drawn in art/pictures: ${[...new Set(missing)].join(', ')}`)
  }
}
