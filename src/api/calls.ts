import type { Call, Data, Sent } from '@/config/service'
import { apiBase } from '@/config/build'
import { request } from '@/utils/request'

/** What is sent may be followed by whether it only asks: see `request`. */
type Arguments<S> = [S] extends [void] ? [] : void extends S ? [S?] : [sent: S, asks?: boolean]

type Calls<Table> = {
  [Name in keyof Table]: (...sent: Arguments<Sent<Table[Name]>>) => Promise<Data<Table[Name]>>
}

/** Turns a table of service calls into functions of the same names. */
export function calls<Table extends Record<string, Call<any, any>>>(table: Table, base = apiBase) {
  return Object.fromEntries(Object.entries(table).map(([name, { method, path }]) =>
    [name, (sent?: unknown, asks?: boolean) => request(method, base + path, sent, asks)],
  )) as unknown as Calls<Table>
}
