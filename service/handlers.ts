/** How a call of the contract is answered: one function a call, held to the call tables by its type. */
import type { Account, Session } from './state'
import type { Data, Sent, studentCalls, teacherCalls } from '@/config/service'

/** What can be asked before signing in. */
export const openCalls = ['login', 'getVersion', 'getPrivacy'] as const
type OpenCall = typeof openCalls[number]

type Fields<S> = S extends object ? keyof S : never

/** The fields of a call by name, their values still unchecked. */
type Unchecked<S> = [S] extends [FormData] ? FormData : { readonly [Field in Fields<S>]?: unknown }

type Handlers<Table> = {
  [Name in keyof Table]: (
    who: Name extends OpenCall ? undefined : Account,
    sent: Unchecked<Sent<Table[Name]>>,
    session: Name extends OpenCall ? undefined : Session,
  ) => Data<Table[Name]> | Promise<Data<Table[Name]>>
}

export type StudentHandlers = Handlers<typeof studentCalls>
export type TeacherHandlers = Handlers<typeof teacherCalls>
