/**
 * Provides the current time of the training service, because the clock of a school's tablet may be days wrong. Each
 * reply of the service contains its time.
 */
import { storage } from './storage'

/** Storage key of the difference between the service's clock and the device's clock, in ms. */
const key = 'clockOffset'
/** In ms. A smaller error of `getServiceTime` isn't corrected, because a reply may take some seconds to arrive. */
const tolerance = 60_000

/** Returns the current time of the service as a timestamp in ms. */
export const getServiceTime = (): number => Date.now() + (Number(storage.getItem(key)) || 0)

/**
 * Saves the time difference between service and device. `dateHeader` is the `Date` header of a reply. It may be null,
 * because a proxy may remove it.
 */
export function updateServiceTime(dateHeader: string | null): void {
  const time = Date.parse(dateHeader ?? '')
  if (Math.abs(time - getServiceTime()) > tolerance)
    storage.setItem(key, `${time - Date.now()}`)
}
