/** How a hand moves the beads of one rod: which fingers, and the name of their movement. */
import type { Fingering, Hand } from './plan'

/** Thumb and forefinger together, one finger alone, forefinger and middle finger together. */
export type FingerMethod = 'thumbfore' | 'thumb' | 'fore' | 'middle' | 'foremiddle'

export interface Stroke {
  method: FingerMethod
  /** `0` stands for the heaven bead, `1` to `4` for earth beads: `he012` brings the heaven bead and two earth beads to the beam. */
  action: string
}

/** The stroke that brings a rod from one digit to another one. */
export function strokeOf(from: number, to: number, hand: Hand, fingering: Fingering): Stroke {
  const [ones, newOnes] = [from % 5, to % 5]
  const heaven = Math.sign(Math.floor(to / 5) - Math.floor(from / 5))
  const rise = newOnes > ones
  const earth = newOnes === ones ? '' : rise ? '1234'.slice(0, newOnes) : '1234'.slice(newOnes)
  // In the fourth fingering the left hand reaches over with its longer fingers.
  const long = fingering === '4' && hand === 'left'

  if (heaven && earth)
    return { method: long ? 'foremiddle' : 'thumbfore', action: `${heaven > 0 ? (rise ? 'he' : 'qixia') : (rise ? 'qishang' : 'fen')}0${earth}` }
  if (heaven)
    return { method: long ? 'middle' : 'fore', action: heaven > 0 ? 'xia0' : 'shang0' }
  const thumb = rise ? !long : fingering === '3'
  return { method: thumb ? 'thumb' : 'fore', action: (rise ? 'shang' : 'xia') + earth }
}
