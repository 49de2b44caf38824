/** Creates and compares the attempts that students submit for homework tasks and stages. */
import type { Attempt } from './schema'
import type { AttemptMetadata } from '@/config/service'
import { formatTimestamp } from './timestamps'
import { validateSeconds, validateText, validateWholeNumber } from './validation'

const invalidIdMessage = '成绩编号有误，请重试'

/** Returns false if the devices are unknown, because not every request names its device. */
function isFromSameDevice(attempt: Attempt, otherAttempt: Attempt): boolean {
  return !!attempt.run_device && attempt.run_device === otherAttempt.run_device
}

/**
 * Returns whether `attempt` was made after `otherAttempt`. Attempts on the same device are compared by number, because
 * the device's clock can be wrong. Other attempts are compared by time.
 */
export function isLaterAttempt(attempt: Attempt, otherAttempt: Attempt): boolean {
  if (isFromSameDevice(attempt, otherAttempt))
    return attempt.run_number! > otherAttempt.run_number!
  return attempt.time > otherAttempt.time
}

/**
 * Returns the time of a new attempt so that it matches the order of the device's attempts: not before an earlier
 * attempt, and not after a later one. The original time may not match, because the device's clock can be wrong.
 */
function correctTime(attempt: Attempt, storedAttempts: readonly Attempt[]): string {
  let { time } = attempt
  for (const otherAttempt of storedAttempts.filter(stored => isFromSameDevice(attempt, stored))) {
    const isInOrder = isLaterAttempt(attempt, otherAttempt) ? time >= otherAttempt.time : time <= otherAttempt.time
    if (!isInOrder)
      time = otherAttempt.time
  }
  return time
}

/**
 * Creates an attempt from a request. Its time is the time when the child finished, even if the request arrives much
 * later. Returns undefined if the attempt is already stored, because devices send it again if they got no reply.
 *
 * `findStoredAttempts` returns at least the student's stored attempts that have the same `run_id` or the same
 * `run_device`. It doesn't return attempts of other students, because several students can share a device.
 */
export function createAttemptIfNew<Data extends object>(request: { [FieldName in keyof AttemptMetadata]: unknown }, data: Data, findStoredAttempts: (attempt: Attempt) => Attempt[]): Data & Attempt | undefined {
  const { run_id, run_device, run_number, ended_ago = 0 } = request
  // `satisfies` reports a field of `Attempt` that is missing here. It would be lost, because it isn't part of `data`.
  const metadata: Attempt = {
    // `ended_ago` is a text if it was sent in the address.
    time: formatTimestamp(Date.now() - 1000 * validateSeconds(Number(ended_ago))),
    run_id: run_id === undefined ? undefined : validateText(run_id, invalidIdMessage),
    run_device: run_device === undefined ? undefined : validateText(run_device, invalidIdMessage),
    run_number: run_device === undefined ? undefined : validateWholeNumber(run_number, invalidIdMessage),
  } satisfies Record<keyof Attempt, unknown>
  const storedAttempts = findStoredAttempts(metadata)
  if (metadata.run_id && storedAttempts.some(otherAttempt => otherAttempt.run_id === metadata.run_id))
    return
  return { ...data, ...metadata, time: correctTime(metadata, storedAttempts) }
}
