/** Types of the functions that handle service calls. There is one handler for each call in the call tables. */
import type { Account, Session } from './state'
import type { Data, Sent, studentCalls, teacherCalls } from '@/config/service'

/** Calls that work without signing in. */
export const openCalls = ['login', 'getVersion', 'getPrivacy'] as const
type OpenCall = typeof openCalls[number]

type FieldNames<RequestData> = RequestData extends object ? keyof RequestData : never

/** Data of a request. The field names are known, but the values have not been checked yet. */
type Unchecked<RequestData> = [RequestData] extends [FormData] ? FormData : { readonly [FieldName in FieldNames<RequestData>]?: unknown }

type Handlers<CallTable> = {
  [CallName in keyof CallTable]: (
    account: CallName extends OpenCall ? undefined : Account,
    request: Unchecked<Sent<CallTable[CallName]>>,
    session: CallName extends OpenCall ? undefined : Session,
  ) => Data<CallTable[CallName]> | Promise<Data<CallTable[CallName]>>
}

export type StudentHandlers = Handlers<typeof studentCalls>
export type TeacherHandlers = Handlers<typeof teacherCalls>
