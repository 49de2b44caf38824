/** Creates ids for new rows. Each id is unique across all tables. */
import type { Database } from './database'

/** Returns new ids in ascending order. */
export function createIds(database: Database, count: number): number[] {
  const { id: lastId } = database.selectFirst<{ id: number }>('UPDATE lastId SET id = id + :count RETURNING id', { count })!
  return Array.from({ length: count }, (_, index) => lastId - count + 1 + index)
}

export const createId = (database: Database): number => createIds(database, 1)[0]!
