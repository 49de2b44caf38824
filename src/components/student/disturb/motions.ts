/**
 * Where a number comes up in the area around it, and where it drifts from there. Places are given in shares of the
 * room that the number leaves free, so that it stays in sight when the device is turned.
 */
import { draw, pick } from '@/utils/random'

type Place = readonly [left: string, top: string]
interface Motion { from?: Place, to: Place }

/** A share of the free room, from so many hundredths of the area on. */
const across = (share: number, start = 0, room = 100) => `calc(${start}cqw + max(0px, ${room}cqw - 100%) * ${share})`
const down = (share: number, start = 0, room = 100) => `calc(${start}cqh + max(0px, ${room}cqh - 100%) * ${share})`

const between = (low: number, high: number) => low + draw() * (high - low)

export const motions: Record<'number' | 'insideRadiation' | 'exteriorRadiation', () => Motion> = {
  number: () => ({ to: [across(draw()), down(draw())] }),
  /** From the centre outwards. */
  insideRadiation() {
    const angle = draw() * 2 * Math.PI
    return {
      from: [across(0.5), down(0.5)],
      to: [across(0.5 + between(0.15, 0.49) * Math.cos(angle)), down(0.5 + between(0.15, 0.49) * Math.sin(angle))],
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
