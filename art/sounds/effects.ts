import type { Score } from './score'
import type { Instrument } from './synth'
import { bell, drum, flute, marimba, musicBox, string, whistle, woodblock } from './instruments'

const gong: Instrument = { tones: [[1, 0.6, 0.5], [1.48, 0.3, 0.35], [2.09, 0.3, 0.3], [2.9, 0.16, 0.2], [4.3, 0.08, 0.1]], attack: 0.003, release: 0.3 }
const waterDrop: Instrument = { tones: [[1, 1, 0.12]], attack: 0.004, release: 0.08, slide: [0.55, 0.05] }
const sigh: Instrument = { ...flute, slide: [1.5, 0.16], release: 0.1 }
const wingBeat: Instrument = { noise: { loud: 1, narrow: 1.6, fade: 0.09 }, attack: 0.05, release: 0.04, slide: [0.4, 0.08] }
const createBeep = (fade: number): Instrument => ({ tones: [[1, 0.8, fade], [2, 0.18, fade], [3, 0.08, fade]], attack: 0.006, release: 0.03 })

/** A short sound effect, for example for a key press. After the last bar, the notes still fade out. */
export interface Effect extends Score {
  /** Volume relative to the other effects, from 0 to 1. The default is 1. */
  soft?: number
}

export const effects: Record<string, Effect> = {
  /** For key presses and new numbers. Short and quiet, because a child hears this sound hundreds of times an hour. */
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
  /** Sound for a mistake. It is soft, so that it doesn't sound like a punishment. */
  'gamesound/fail.mp3': { bar: 0.9, parts: [{ by: marimba, loud: 1, line: 'c5 - a4 - f4 - -' }, { by: flute, loud: 0.35, line: '. . . . a4 - -' }] },
  'gamesound/fail2.mp3': { bar: 0.5, parts: [{ by: string, loud: 1, line: 'g4 - d4 -' }] },
  'gamesound/fail3.mp3': { bar: 0.5, parts: [{ by: sigh, loud: 1, line: 'f4' }] },
  'gamesound/fail4.mp3': { bar: 0.75, parts: [{ by: string, loud: 1, line: 'a4 g4 f4 - d4 -' }, { by: drum, loud: 0.5, line: '. . . . c3 .' }] },
  /** Sounds like a small bird that flies away. */
  'gamesound/burii.mp3': { bar: 0.42, parts: [{ by: whistle, loud: 1, line: 'c5 e5 d5 f5 e5 g5 f5 a5' }] },
  /** Sounds like two wing beats of a bird. */
  'gamesound/wing.wav': { bar: 0.36, parts: [{ by: wingBeat, loud: 1, line: 'g6 a6' }] },
  /** Sounds like a stone that falls into water. */
  'gamesound/wudong.mp3': { bar: 0.36, parts: [{ by: waterDrop, loud: 0.8, line: 'a4 - e5 -' }, { by: drum, loud: 0.6, line: '. . g3 -' }] },
  /** Countdown "3, 2, 1, go": one beep per second. The last beep is higher and longer. */
  'sound/dududoo.mp3': { bar: 4, parts: [{ by: createBeep(0.09), loud: 1, line: 'a4 a4 a4 .' }, { by: createBeep(0.22), loud: 1, line: '. . . a5' }] },
  'sound/test.mp3': { bar: 0.75, parts: [{ by: musicBox, loud: 1, line: 'c5 e5 g5' }] },
}
