/** A call of the training service: its method and path, and by type what it sends and what its reply carries. */
export interface Call<Sent = void, Data = unknown> {
  readonly method: 'GET' | 'POST' | 'PUT' | 'DELETE'
  readonly path: string
  /** Only for the type checker; no call holds these. */
  readonly sent?: Sent
  readonly data?: Data
}

/** What a call of the table type `T` sends, and what comes back. */
export type Sent<T> = T extends Call<infer S, any> ? S : never
export type Data<T> = T extends Call<any, infer D> ? D : never

const method = <M extends Call['method']>(name: M) => <Sent = void, Data = unknown>(path: string): Call<Sent, Data> => ({ method: name, path })

export const get = method('GET')
export const post = method('POST')
export const put = method('PUT')
export const del = method('DELETE')

/** Every reply. Only the number 0 is success; the message stands in either of two fields. */
export interface ApiReply<Data = unknown> {
  code: number
  msg?: string
  message?: string
  data: Data
}

/** One page of a list, counted from 1. */
export interface PageList<Row> {
  data: Row[]
  total: number
  per_page: number
  current_page: number
  last_page: number
}

export interface PageQuery { page: number | string, limit: number }
