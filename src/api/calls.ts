import type { ReplyDataOf, RequestDataOf, ServiceCall } from '@/config/service'
import { apiBaseUrl } from '@/config/buildSettings'
import { request } from '@/utils/request'

/** Parameters of a service call. If `isCheck` is true, a refusal by the service isn't shown as an error message. */
type CallParameters<RequestData> = [RequestData] extends [void] ? []
  : void extends RequestData ? [RequestData?] : [requestData: RequestData, isCheck?: boolean]

type Calls<Table> = {
  [Name in keyof Table]: (...parameters: CallParameters<RequestDataOf<Table[Name]>>) => Promise<ReplyDataOf<Table[Name]>>
}

/** Creates one function for each service call in the table. The function has the same name as the call. */
export function calls<Table extends Record<string, ServiceCall<any, any>>>(table: Table, baseUrl = apiBaseUrl) {
  return Object.fromEntries(Object.entries(table).map(([name, { method, path }]) =>
    [name, (requestData?: unknown, isCheck?: boolean) => request(method, baseUrl + path, requestData, isCheck)],
  )) as unknown as Calls<Table>
}
