/**
 * Creates random positions and movements for a flashed number. All positions are relative to the free space, so that
 * the number stays visible when the device is rotated.
 */
import type { DisturbSettings, MovementDistance } from './settings'
import { pickRandom, randomFraction } from '@/utils/random'

type CssPosition = readonly [left: string, top: string]
interface Motion { from?: CssPosition, to: CssPosition }

/**
 * Returns a horizontal position as a CSS length. `share` is 0 at the left edge and 1 at the right edge. `start` and
 * `width` limit the used part of the area, in percent of its width. `--across` is 1 % of the area's width.
 */
const toLeft = (share: number, start = 0, width = 100) => `calc(${start} * var(--across) + max(0px, ${width} * var(--across) - 100%) * ${share})`
/** Returns a vertical position as a CSS length, in the same way. `--down` is 1 % of the area's height. */
const toTop = (share: number, start = 0, height = 100) => `calc(${start} * var(--down) + max(0px, ${height} * var(--down) - 100%) * ${share})`

/** Returns how long a number stays at its first position before it moves, in seconds. */
export function getMovementDelay({ layout, delay }: Pick<DisturbSettings, 'layout' | 'delay'>): number {
  return layout.endsWith('Radiation') ? Math.max(0, delay - 0.5) : 0
}

const randomBetween = (min: number, max: number) => min + randomFraction() * (max - min)

/** Minimum and maximum distance between the centre and the final position, as a share of the free space. */
const distances: Record<MovementDistance, readonly [number, number]> = {
  random: [0.15, 0.49],
  short: [0.15, 0.23],
  middle: [0.25, 0.325],
  long: [0.35, 0.49],
}

export const createMotionByLayout: Record<'number' | 'insideRadiation' | 'exteriorRadiation', (distance: MovementDistance) => Motion> = {
  number: () => ({ to: [toLeft(randomFraction()), toTop(randomFraction())] }),
  /** The number moves from the centre outwards. */
  insideRadiation(distance) {
    const angle = randomFraction() * 2 * Math.PI
    const [minDistance, maxDistance] = distances[distance]
    const randomDistance = () => randomBetween(minDistance, maxDistance)
    return {
      from: [toLeft(0.5), toTop(0.5)],
      to: [toLeft(0.5 + randomDistance() * Math.cos(angle)), toTop(0.5 + randomDistance() * Math.sin(angle))],
    }
  },
  /** The number moves from an edge inwards. */
  exteriorRadiation() {
    const startsLeftOrRight = randomFraction() < 0.5
    return {
      from: [toLeft(startsLeftOrRight ? pickRandom([0, 1]) : randomFraction(), 5), toTop(startsLeftOrRight ? randomFraction() : pickRandom([0, 1]), 15)],
      to: [toLeft(randomFraction(), 5, 95), toTop(randomFraction(), 20, 80)],
    }
  },
}
