/** What students have handed in. */
import type { Run } from './state'
import type { RunMark } from '@/config/service'
import { seconds, text } from './check'
import { stamp } from './dates'

/** A run with the time at which it was done, however late it arrives. One that its device sends again, since it never heard of the first time, is none. */
export function newRun<Kind extends Run>(runs: readonly Kind[], { run_id, ended_ago = 0 }: { [Field in keyof RunMark]: unknown }, run: Omit<Kind, keyof Run>): Kind | undefined {
  const mark = run_id === undefined ? {} : { run_id: text(run_id, '成绩编号有误，请重试') }
  const time = stamp(Date.now() - 1000 * seconds(ended_ago))
  return mark.run_id && runs.some(other => other.run_id === mark.run_id) ? undefined : { ...run, ...mark, time } as Kind
}
