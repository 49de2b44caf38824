/** Creates ids for new rows. Each id is unique across all tables. */
import type { Database } from './database'
import { range } from 'es-toolkit'

/** Returns new ids in ascending order. */
export function createIds(database: Database, count: number): number[] {
  const { id: lastId } = database.selectFirst<{ id: number }>('UPDATE lastId SET id = id + :count RETURNING id', { count })!
  return range(lastId - count + 1, lastId + 1)
}

export const createId = (database: Database): number => createIds(database, 1)[0]!
