/** What students have handed in. */
import type { Run } from './state'
import type { RunMark } from '@/config/service'
import { count, seconds, text } from './check'
import { stamp } from './dates'

const wrongMark = '成绩编号有误，请重试'

/** Whether a run was done after another one. A device knows the order of its own runs; of others only the time tells. */
export function isLater(run: Run, other: Run) {
  return run.run_device && run.run_device === other.run_device ? run.run_number! > other.run_number! : run.time > other.time
}

/**
 * A run with the time at which it was done, however late it arrives, and whatever has become of its device's clock. One
 * that its device sends again, since it never heard of the first time, is none.
 */
export function newRun<Kind extends Run>(runs: readonly Kind[], sent: { [Field in keyof RunMark]: unknown }, run: Omit<Kind, keyof Run>): Kind | undefined {
  const { run_id, run_device, run_number, ended_ago = 0 } = sent
  const mark: Run = {
    time: stamp(Date.now() - 1000 * seconds(ended_ago)),
    ...run_id !== undefined && { run_id: text(run_id, wrongMark) },
    ...run_device !== undefined && { run_device: text(run_device, wrongMark), run_number: count(run_number, wrongMark) },
  }
  if (mark.run_id && runs.some(other => other.run_id === mark.run_id))
    return
  // Between those that the device did before and after it.
  for (const other of runs.filter(({ run_device }) => run_device && run_device === mark.run_device)) {
    if (isLater(mark, other) ? other.time > mark.time : other.time < mark.time)
      mark.time = other.time
  }
  return { ...run, ...mark } as Kind
}
