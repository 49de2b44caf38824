/** Types of the functions that handle service calls. There is one handler for each call in the call tables. */
import type { Account, Session } from './state'
import type { ReplyDataOf, RequestDataOf, studentCalls, teacherCalls } from '@/config/service'

/** Calls that work without signing in. */
export const callsWithoutSignIn = ['login', 'getVersion', 'getPrivacy'] as const
type OpenCall = typeof callsWithoutSignIn[number]

type FieldNames<RequestData> = RequestData extends object ? keyof RequestData : never

/** Data of a request. The field names are known, but the values have not been checked yet. */
type Unchecked<RequestData> = [RequestData] extends [FormData] ? FormData : { readonly [FieldName in FieldNames<RequestData>]?: unknown }

type Handlers<CallTable> = {
  [CallName in keyof CallTable]: (
    account: CallName extends OpenCall ? undefined : Account,
    request: Unchecked<RequestDataOf<CallTable[CallName]>>,
    session: CallName extends OpenCall ? undefined : Session,
  ) => ReplyDataOf<CallTable[CallName]> | Promise<ReplyDataOf<CallTable[CallName]>>
}

export type StudentHandlers = Handlers<typeof studentCalls>
export type TeacherHandlers = Handlers<typeof teacherCalls>
