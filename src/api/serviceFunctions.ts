import type { ReplyDataOf, RequestDataOf, ServiceCall } from '@/config/service'
import { apiBaseUrl } from '@/config/buildSettings'
import { request } from '@/utils/request'

/**
 * Parameters of a service call. If `isCheck` is true and the service answers "no", no error message is shown, but the
 * promise still rejects.
 */
type CallParameters<RequestData> = [RequestData] extends [void] ? []
  : void extends RequestData ? [RequestData?] : [requestData: RequestData, isCheck?: boolean]

type ServiceFunctions<Table> = {
  [Name in keyof Table]: (...parameters: CallParameters<RequestDataOf<Table[Name]>>) => Promise<ReplyDataOf<Table[Name]>>
}

/** Returns an object with one function for each service call. The function sends the request and returns the reply. */
export function createServiceFunctions<Table extends Record<string, ServiceCall<any, any>>>(serviceCalls: Table, baseUrl = apiBaseUrl): ServiceFunctions<Table> {
  return Object.fromEntries(Object.entries(serviceCalls).map(([name, { method, path }]) =>
    [name, (requestData?: unknown, isCheck?: boolean) => request(method, baseUrl + path, requestData, isCheck)],
  )) as unknown as ServiceFunctions<Table>
}
