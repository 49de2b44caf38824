import type { ReplyDataOf, RequestDataOf, ServiceCall } from '@/config/service'
import { omit, pick } from 'es-toolkit'
import { apiBaseUrl } from '@/config/buildSettings'
import { addQuery, request } from '@/utils/request'

/**
 * Parameters of a service call. If `isCheck` is true and the service answers "no", no error message is shown, but the
 * promise still rejects.
 */
type CallParameters<RequestData> = [RequestData] extends [void] ? []
  : void extends RequestData ? [RequestData?] : [requestData: RequestData, isCheck?: boolean]

type ServiceFunctions<Table> = {
  [Name in keyof Table]: (...parameters: CallParameters<RequestDataOf<Table[Name]>>) => Promise<ReplyDataOf<Table[Name]>>
}

function sendRequest({ method, path, optionalFields }: ServiceCall<any, any>, baseUrl: string, requestData?: any, isCheck?: boolean) {
  const url = baseUrl + path
  if (!optionalFields)
    return request(method, url, requestData, isCheck)
  return request(method, addQuery(url, pick(requestData, optionalFields)), omit(requestData, optionalFields), isCheck)
}

/** Returns an object with one function for each service call. The function sends the request and returns the reply. */
export function createServiceFunctions<Table extends Record<string, ServiceCall<any, any>>>(serviceCalls: Table, baseUrl = apiBaseUrl): ServiceFunctions<Table> {
  return Object.fromEntries(Object.entries(serviceCalls).map(([name, call]) =>
    [name, (requestData?: unknown, isCheck?: boolean) => sendRequest(call, baseUrl, requestData, isCheck)],
  )) as unknown as ServiceFunctions<Table>
}
