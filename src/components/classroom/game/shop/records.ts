/** The best times of this device, in seconds. */
import type { Level } from './rules'
import { storage } from '@/utils/storage'

const keys: Record<Level, string> = {
  primary: '2.0-games-shop-level-1',
  intermediate: '2.0-games-shop-level-2',
  advanced: '2.0-games-shop-level-3',
}

/** As it is shown; nothing where there is none, or one that can't be. */
export function bestTime(level: Level) {
  const kept = Number.parseFloat(storage.getItem(keys[level]) ?? '')
  return kept > 0 && kept < Infinity ? kept.toFixed(2) : undefined
}

export function keepTime(level: Level, seconds: number) {
  if (seconds < Number(bestTime(level) ?? Infinity))
    storage.setItem(keys[level], seconds.toFixed(2))
}
