/** Reads one page of a long list from the database. */
import type { Database } from './database'
import type { PageList } from '@/config/service'
import { validateWholeNumber } from './validation'

/** Returns the requested page of the rows that the SQL query selects. Without `limit`, the page contains all rows. */
export function selectRequestedPage<Row>(database: Database, request: { page?: unknown, limit?: unknown }, query: string, parameters: object = {}): PageList<Row> {
  const { total } = database.selectFirst<{ total: number }>(`SELECT count(*) AS total FROM (${query})`, { ...parameters })!
  const pageNumber = Math.max(1, request.page === undefined ? 1 : validateWholeNumber(request.page))
  const pageSize = Math.max(1, request.limit === undefined ? total : Math.min(500, validateWholeNumber(request.limit)))
  return {
    data: database.selectAll<Row>(`${query} LIMIT :pageSize OFFSET :offset`, { ...parameters, pageSize, offset: (pageNumber - 1) * pageSize }),
    total,
    per_page: pageSize,
    current_page: pageNumber,
    last_page: Math.ceil(total / pageSize),
  }
}
