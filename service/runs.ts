/** What students have handed in. */
import type { Run } from './state'
import type { RunMark } from '@/config/service'
import { seconds, text } from './check'
import { stamp } from './dates'

/**
 * Adds a run. One that its device sends again, since it never heard of the first time, is there already. One that had to
 * wait for the line stands before those of the same task that were done after it.
 */
export function addRun<Kind extends Run>(runs: Kind[], { run_id, ended_ago = 0 }: { [Field in keyof RunMark]: unknown }, run: Omit<Kind, keyof Run>, isSameTask: (other: Kind) => boolean) {
  const mark = run_id === undefined ? {} : { run_id: text(run_id, '成绩编号有误，请重试') }
  if (mark.run_id && runs.some(other => other.run_id === mark.run_id))
    return
  const time = stamp(Date.now() - 1000 * seconds(ended_ago))
  const next = runs.findIndex(other => isSameTask(other) && other.time > time)
  runs.splice(next < 0 ? runs.length : next, 0, { ...run, ...mark, time } as Kind)
}
