/** Creates and compares the attempts that students submit for homework tasks and stages. */
import type { Run } from './state'
import type { RunMark } from '@/config/service'
import { count, seconds, text } from './check'
import { stamp } from './dates'

const invalidIdMessage = '成绩编号有误，请重试'

/**
 * Returns whether an attempt was made after another attempt. Attempts on the same device are compared by number,
 * because the device's clock can be wrong. Other attempts are compared by time.
 */
export function isLater(attempt: Run, otherAttempt: Run): boolean {
  return attempt.run_device && attempt.run_device === otherAttempt.run_device ? attempt.run_number! > otherAttempt.run_number! : attempt.time > otherAttempt.time
}

/**
 * Creates an attempt with the time at which it ended, even if it arrives much later. Returns undefined if the attempt
 * is already stored: devices send an attempt again if they got no reply.
 */
export function newRun<SomeAttempt extends Run>(storedAttempts: readonly SomeAttempt[], request: { [FieldName in keyof RunMark]: unknown }, data: Omit<SomeAttempt, keyof Run>): SomeAttempt | undefined {
  const { run_id, run_device, run_number, ended_ago = 0 } = request
  const identity: Run = {
    time: stamp(Date.now() - 1000 * seconds(ended_ago)),
    ...run_id !== undefined && { run_id: text(run_id, invalidIdMessage) },
    ...run_device !== undefined && { run_device: text(run_device, invalidIdMessage), run_number: count(run_number, invalidIdMessage) },
  }
  if (identity.run_id && storedAttempts.some(otherAttempt => otherAttempt.run_id === identity.run_id))
    return
  // The device's clock can be wrong, so correct the time if it doesn't match the order of the device's attempts.
  for (const otherAttempt of storedAttempts.filter(({ run_device }) => run_device && run_device === identity.run_device)) {
    if (isLater(identity, otherAttempt) ? otherAttempt.time > identity.time : otherAttempt.time < identity.time)
      identity.time = otherAttempt.time
  }
  return { ...data, ...identity } as SomeAttempt
}
