/** Stores the child's best time of each level on this device. */
import type { Level } from './rules'
import { storage } from '@/utils/storage'

const storageKeys: Record<Level, string> = {
  primary: '2.0-games-shop-level-1',
  intermediate: '2.0-games-shop-level-2',
  advanced: '2.0-games-shop-level-3',
}

/** Returns the best time in seconds with two decimals, such as "12.30". Undefined if no valid time is stored. */
export function getBestTime(level: Level): string | undefined {
  const storedSeconds = Number.parseFloat(storage.getItem(storageKeys[level]) ?? '')
  return storedSeconds > 0 && storedSeconds < Infinity ? storedSeconds.toFixed(2) : undefined
}

/** Stores a time if it is better than the best time of the level. */
export function saveTimeIfBest(level: Level, seconds: number): void {
  if (seconds < Number(getBestTime(level) ?? Infinity))
    storage.setItem(storageKeys[level], seconds.toFixed(2))
}
