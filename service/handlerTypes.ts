/**
 * Types of the functions that handle service calls. Each call in `studentCalls` and `teacherCalls` must have a handler
 * that returns the right type of reply.
 */
import type { Account, Session } from './schema'
import type { ReplyDataOf, RequestDataOf, studentCalls, teacherCalls } from '@/config/service'

/** Names of the calls that work without signing in. */
export const callsWithoutSignIn = ['login', 'getVersion', 'getPrivacy'] as const
type OpenCall = typeof callsWithoutSignIn[number]

/**
 * Names of the calls that wait for something, such as a file. Their handlers run before the transaction of the call,
 * and don't use the database.
 */
export const asyncCalls = ['uploadFile'] as const
type AsyncCall = typeof asyncCalls[number]

type FieldNames<RequestData> = RequestData extends object ? keyof RequestData : never

/** Data of a request whose values have not been checked yet. So every field can be missing or have a wrong type. */
type Unchecked<RequestData> = [RequestData] extends [FormData] ? FormData : { readonly [FieldName in FieldNames<RequestData>]?: unknown }

type Handlers<CallTable> = {
  [CallName in keyof CallTable]: (
    account: CallName extends OpenCall ? undefined : Account,
    request: Unchecked<RequestDataOf<CallTable[CallName]>>,
    session: CallName extends OpenCall ? undefined : Session,
    deviceAddress: string,
  ) => CallName extends AsyncCall ? Promise<ReplyDataOf<CallTable[CallName]>> : ReplyDataOf<CallTable[CallName]>
}

export type StudentHandlers = Handlers<typeof studentCalls>
export type TeacherHandlers = Handlers<typeof teacherCalls>
