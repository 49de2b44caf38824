import type { Wave } from './wave'
import { seeded } from '@/utils/random'
import { rate, silence } from './wave'

export interface Instrument {
  /** Pure tones over the pitch: how many times as high, how loud, and the seconds in which each fades to a third (none: it stays). */
  tones?: [times: number, loud: number, fade?: number][]
  /** A breath, a stroke or a rattle around the pitch; the narrower, the more of a pitch it has. */
  noise?: { loud: number, narrow: number, fade?: number }
  /** Seconds to full loudness, and from the note's end to a third of it. */
  attack?: number
  release?: number
  /** The pitch starts so many times as high and reaches its place within about these seconds. */
  slide?: [times: number, seconds: number]
  /** How far the pitch swings, as a part of it, and how often in a second. */
  swing?: [depth: number, often: number]
}

export interface Note {
  by: Instrument
  /** Seconds from the start. */
  at: number
  length: number
  /** In hertz. */
  pitch: number
  loud: number
}

/** What is left of a sound after each sample, if a third of it is left after some seconds. */
const fading = (seconds?: number) => seconds ? Math.exp(-1 / (seconds * rate)) : 1

/** Adds a note to the wave; what rings on beyond the end of a loop is heard at its start. */
function play(wave: Wave, { by, at, length, pitch, loud }: Note, loop: boolean) {
  const { noise, attack = 0.004, release = 0.05, slide: [from, settling] = [1, 1], swing: [depth, often] = [0, 0] } = by
  const tones = (by.tones ?? [])
    .filter(([times]) => times * pitch < 0.45 * rate)
    .map(([times, loud, fade]) => ({ turn: 2 * Math.PI * times, loud, fade: fading(fade) }))
  const hiss = noise && breath(seeded(Math.round(at * 1000)), noise)
  const start = Math.round(at * rate)
  const rung = Math.round((length + release * 6) * rate)
  const end = loop ? rung : Math.min(rung, wave.length - start)
  const settle = fading(settling)
  const damping = fading(release)
  let bend = from - 1
  let phase = 0
  let level = loud
  for (let i = 0; i < end; i++) {
    const hertz = pitch * (1 + bend) * (depth ? 1 + depth * Math.sin(2 * Math.PI * often * i / rate) : 1)
    bend *= settle
    phase += hertz / rate
    let sample = hiss ? hiss(hertz) : 0
    for (const tone of tones) {
      sample += tone.loud * Math.sin(tone.turn * phase)
      tone.loud *= tone.fade
    }
    if (i > length * rate)
      level *= damping
    wave[(start + i) % wave.length]! += level * Math.min(1, i / (attack * rate)) * sample
  }
}

/** Noise around a pitch, from a state variable filter, since that stays calm while its pitch moves. */
function breath(chance: () => number, { loud, narrow, fade }: NonNullable<Instrument['noise']>) {
  const less = fading(fade)
  let band = 0
  let low = 0
  return (hertz: number) => {
    const turn = Math.tan(Math.PI * Math.min(hertz / rate, 0.45))
    const high = (chance() * 2 - 1 - low - (1 / narrow + turn) * band) / (1 + turn * (turn + 1 / narrow))
    const middle = band + turn * high
    band = middle + turn * high
    low += 2 * turn * middle
    loud *= less
    return loud * middle
  }
}

/** Four echoes of unlike length, each softer and darker at every return: a small friendly room. */
function room(wave: Wave, loop: boolean): Wave {
  const echoes = [0.0297, 0.0371, 0.0411, 0.0437].map(seconds => ({ line: silence(seconds), at: 0, dark: 0 }))
  const wet = wave.slice()
  // A loop goes round twice, so that its start hears the echoes of its end.
  for (let round = loop ? 2 : 1; round > 0; round--) {
    wave.forEach((sample, i) => {
      let sum = 0
      for (const echo of echoes) {
        const back = echo.line[echo.at]!
        echo.dark += 0.6 * (back - echo.dark)
        echo.line[echo.at] = sample + 0.6 * echo.dark
        echo.at = (echo.at + 1) % echo.line.length
        sum += back
      }
      wet[i] = sample + 0.05 * sum
    })
  }
  return wet
}

/** The sound of all notes; with `loop`, one that runs round without a seam. */
export function perform(notes: Note[], seconds: number, { loop = false } = {}): Wave {
  const wave = silence(seconds)
  for (const note of notes)
    play(wave, note, loop)
  return room(wave, loop)
}
