import type { Score } from './score'
import type { Instrument } from './synth'
import { bell, drum, flute, marimba, musicBox, string, whistle, woodblock } from './instruments'

const gong: Instrument = { tones: [[1, 0.6, 0.5], [1.48, 0.3, 0.35], [2.09, 0.3, 0.3], [2.9, 0.16, 0.2], [4.3, 0.08, 0.1]], attack: 0.003, release: 0.3 }
const drop: Instrument = { tones: [[1, 1, 0.12]], attack: 0.004, release: 0.08, slide: [0.55, 0.05] }
const sigh: Instrument = { ...flute, slide: [1.5, 0.16], release: 0.1 }
const feathers: Instrument = { noise: { loud: 1, narrow: 1.6, fade: 0.09 }, attack: 0.05, release: 0.04, slide: [0.4, 0.08] }
const beep = (fade: number): Instrument => ({ tones: [[1, 0.8, fade], [2, 0.18, fade], [3, 0.08, fade]], attack: 0.006, release: 0.03 })

/** A short sound that answers a touch; `bar` is its length without what rings on. */
export interface Effect extends Score {
  /** How loud it is beside the others, where it should stand back. */
  soft?: number
}

export const effects: Record<string, Effect> = {
  /** A key, or a number that comes up: heard hundreds of times an hour, so hardly more than a tap. */
  'gamesound/chaaa.mp3': { bar: 0.04, soft: 0.5, parts: [{ by: woodblock, loud: 1, line: 'c6' }] },
  'gamesound/gong.mp3': { bar: 0.6, parts: [{ by: gong, loud: 1, line: 'g4' }] },
  'gamesound/yes.mp3': { bar: 0.26, parts: [{ by: bell, loud: 1, line: 'g5 c6' }] },
  'gamesound/no.mp3': { bar: 0.28, parts: [{ by: marimba, loud: 1, line: 'a4 f4' }] },
  'gamesound/win.wav': {
    bar: 0.8,
    parts: [
      { by: bell, loud: 0.7, line: 'c5 e5 g5 c6 - g5 c6+e6 -' },
      { by: marimba, loud: 0.6, line: 'c4 e4 g4 c5 - g4 c5+e5+g5 -' },
    ],
  },
  /** Nobody is scolded here: down a little, and softly home. */
  'gamesound/fail.mp3': { bar: 0.9, parts: [{ by: marimba, loud: 1, line: 'c5 - a4 - f4 - -' }, { by: flute, loud: 0.35, line: '. . . . a4 - -' }] },
  'gamesound/fail2.mp3': { bar: 0.5, parts: [{ by: string, loud: 1, line: 'g4 - d4 -' }] },
  'gamesound/fail3.mp3': { bar: 0.5, parts: [{ by: sigh, loud: 1, line: 'f4' }] },
  'gamesound/fail4.mp3': { bar: 0.75, parts: [{ by: string, loud: 1, line: 'a4 g4 f4 - d4 -' }, { by: drum, loud: 0.5, line: '. . . . c3 .' }] },
  /** A small bird takes off. */
  'gamesound/burii.mp3': { bar: 0.42, parts: [{ by: whistle, loud: 1, line: 'c5 e5 d5 f5 e5 g5 f5 a5' }] },
  /** Two wing beats. */
  'gamesound/wing.wav': { bar: 0.36, parts: [{ by: feathers, loud: 1, line: 'g6 a6' }] },
  /** Something round falls into a pond. */
  'gamesound/wudong.mp3': { bar: 0.36, parts: [{ by: drop, loud: 0.8, line: 'a4 - e5 -' }, { by: drum, loud: 0.6, line: '. . g3 -' }] },
  /** 3, 2, 1, go: one step for each second. */
  'sound/dududoo.mp3': { bar: 4, parts: [{ by: beep(0.09), loud: 1, line: 'a4 a4 a4 .' }, { by: beep(0.22), loud: 1, line: '. . . a5' }] },
  'sound/test.mp3': { bar: 0.75, parts: [{ by: musicBox, loud: 1, line: 'c5 e5 g5' }] },
}
