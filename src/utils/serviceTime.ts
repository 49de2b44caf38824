/**
 * What time it is says the service: the clock of a school's tablet may be days off. Every reply carries its time, and what
 * the device is ahead or behind holds until the next one, also over a new start.
 */
import { storage } from './storage'

const key = 'clockOffset'
/** Replies travel for some seconds. What differs less than this isn't the clock's fault. */
const tolerance = 60_000

export const now = () => Date.now() + (Number(storage.getItem(key)) || 0)

/** `date` is a reply's header of that name. A proxy or another service may leave it out. */
export function noteServiceTime(date: string | null) {
  const time = Date.parse(date ?? '')
  if (Math.abs(time - now()) > tolerance)
    storage.setItem(key, `${time - Date.now()}`)
}
