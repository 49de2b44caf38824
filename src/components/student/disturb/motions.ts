/**
 * Where a number comes up in the area around it, and where it drifts from there. Places are given in shares of the
 * room that the number leaves free, so that it stays in sight when the device is turned.
 */
import { draw, pick } from '@/utils/random'

type Place = readonly [left: string, top: string]
interface Motion { from?: Place, to: Place }

/** A share of the free room, from so many hundredths of the area on. What those are is up to the style of the number. */
const across = (share: number, start = 0, room = 100) => `calc(${start} * var(--across) + max(0px, ${room} * var(--across) - 100%) * ${share})`
const down = (share: number, start = 0, room = 100) => `calc(${start} * var(--down) + max(0px, ${room} * var(--down) - 100%) * ${share})`

const between = (low: number, high: number) => low + draw() * (high - low)

/** How far a number goes from the centre, in shares of the free room. */
const distances = { random: [0.15, 0.49], short: [0.15, 0.23], middle: [0.25, 0.325], long: [0.35, 0.49] } as const
export type Distance = keyof typeof distances

export const motions: Record<'number' | 'insideRadiation' | 'exteriorRadiation', (distance: Distance) => Motion> = {
  number: () => ({ to: [across(draw()), down(draw())] }),
  /** From the centre outwards. */
  insideRadiation(distance) {
    const angle = draw() * 2 * Math.PI
    const [least, most] = distances[distance]
    const far = () => between(least, most)
    return {
      from: [across(0.5), down(0.5)],
      to: [across(0.5 + far() * Math.cos(angle)), down(0.5 + far() * Math.sin(angle))],
    }
  },
  /** From an edge inwards. */
  exteriorRadiation() {
    const isSide = draw() < 0.5
    return {
      from: [across(isSide ? pick([0, 1]) : draw(), 5), down(isSide ? draw() : pick([0, 1]), 15)],
      to: [across(draw(), 5, 95), down(draw(), 20, 80)],
    }
  },
}
