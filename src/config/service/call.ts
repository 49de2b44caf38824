/** HTTP method and path of a call to the training service. The type parameters describe the request and reply data. */
export interface ServiceCall<RequestData = void, ReplyData = unknown> {
  readonly method: 'GET' | 'POST' | 'PUT' | 'DELETE'
  readonly path: string
  /**
   * Fields of the request body that not every service knows. They are sent in the address instead, because some
   * services reject a body with unknown fields.
   */
  readonly optionalFields?: readonly string[]
  /** These two fields are never set. TypeScript needs them to derive the types of the request and the reply. */
  readonly sent?: RequestData
  readonly data?: ReplyData
}

export type RequestDataOf<SomeCall> = SomeCall extends ServiceCall<infer RequestData, any> ? RequestData : never
export type ReplyDataOf<SomeCall> = SomeCall extends ServiceCall<any, infer ReplyData> ? ReplyData : never

function withMethod(method: ServiceCall['method']) {
  return <RequestData = void, ReplyData = unknown>(path: string, optionalFields?: readonly (keyof RequestData & string)[]): ServiceCall<RequestData, ReplyData> =>
    ({ method, path, optionalFields })
}

export const get = withMethod('GET')
export const post = withMethod('POST')
export const put = withMethod('PUT')
export const del = withMethod('DELETE')

/** Format of every reply. Only the `code` 0 (a number) means success. The error message is in `msg` or in `message`. */
export interface ApiReply<Data = unknown> {
  code: number
  msg?: string
  message?: string
  data: Data
}

/** One page of a list. Page numbers start at 1. */
export interface PageList<Row> {
  data: Row[]
  total: number
  per_page: number
  current_page: number
  last_page: number
}

export interface PageQuery { page: number | string, limit: number }
