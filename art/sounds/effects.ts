import type { Score } from './score'
import type { Instrument } from './synth'
import { bell, drum, flute, marimba, musicBox, pluckedString, whistle, woodblock } from './instruments'

const gong: Instrument = { tones: [[1, 0.6, 0.5], [1.48, 0.3, 0.35], [2.09, 0.3, 0.3], [2.9, 0.16, 0.2], [4.3, 0.08, 0.1]], attackSeconds: 0.003, releaseSeconds: 0.3 }
const waterDrop: Instrument = { tones: [[1, 1, 0.12]], attackSeconds: 0.004, releaseSeconds: 0.08, pitchSlide: [0.55, 0.05] }
const sigh: Instrument = { ...flute, pitchSlide: [1.5, 0.16], releaseSeconds: 0.1 }
const wingBeat: Instrument = { noise: { volume: 1, narrowness: 1.6, decaySeconds: 0.09 }, attackSeconds: 0.05, releaseSeconds: 0.04, pitchSlide: [0.4, 0.08] }
const createBeep = (fade: number): Instrument => ({ tones: [[1, 0.8, fade], [2, 0.18, fade], [3, 0.08, fade]], attackSeconds: 0.006, releaseSeconds: 0.03 })

/** A short sound effect, for example for a key press. After the last bar, the notes still fade out. */
export interface EffectScore extends Score {
  /** Volume relative to the other effects, from 0 to 1. The default is 1. */
  relativeVolume?: number
}

export const effectScores: Record<string, EffectScore> = {
  /** For key presses and new numbers. Short and quiet, because a child hears this sound hundreds of times an hour. */
  'gamesound/chaaa.mp3': { secondsPerBar: 0.04, relativeVolume: 0.5, parts: [{ instrument: woodblock, volume: 1, melody: 'c6' }] },
  'gamesound/gong.mp3': { secondsPerBar: 0.6, parts: [{ instrument: gong, volume: 1, melody: 'g4' }] },
  'gamesound/yes.mp3': { secondsPerBar: 0.26, parts: [{ instrument: bell, volume: 1, melody: 'g5 c6' }] },
  'gamesound/no.mp3': { secondsPerBar: 0.28, parts: [{ instrument: marimba, volume: 1, melody: 'a4 f4' }] },
  'gamesound/win.wav': {
    secondsPerBar: 0.8,
    parts: [
      { instrument: bell, volume: 0.7, melody: 'c5 e5 g5 c6 - g5 c6+e6 -' },
      { instrument: marimba, volume: 0.6, melody: 'c4 e4 g4 c5 - g4 c5+e5+g5 -' },
    ],
  },
  /** Sound for a mistake. It is soft, so that it doesn't sound like a punishment. */
  'gamesound/fail.mp3': { secondsPerBar: 0.9, parts: [{ instrument: marimba, volume: 1, melody: 'c5 - a4 - f4 - -' }, { instrument: flute, volume: 0.35, melody: '. . . . a4 - -' }] },
  'gamesound/fail2.mp3': { secondsPerBar: 0.5, parts: [{ instrument: pluckedString, volume: 1, melody: 'g4 - d4 -' }] },
  'gamesound/fail3.mp3': { secondsPerBar: 0.5, parts: [{ instrument: sigh, volume: 1, melody: 'f4' }] },
  'gamesound/fail4.mp3': { secondsPerBar: 0.75, parts: [{ instrument: pluckedString, volume: 1, melody: 'a4 g4 f4 - d4 -' }, { instrument: drum, volume: 0.5, melody: '. . . . c3 .' }] },
  /** Sounds like a small bird that flies away. */
  'gamesound/burii.mp3': { secondsPerBar: 0.42, parts: [{ instrument: whistle, volume: 1, melody: 'c5 e5 d5 f5 e5 g5 f5 a5' }] },
  /** Sounds like two wing beats of a bird. */
  'gamesound/wing.wav': { secondsPerBar: 0.36, parts: [{ instrument: wingBeat, volume: 1, melody: 'g6 a6' }] },
  /** Sounds like a stone that falls into water. */
  'gamesound/wudong.mp3': { secondsPerBar: 0.36, parts: [{ instrument: waterDrop, volume: 0.8, melody: 'a4 - e5 -' }, { instrument: drum, volume: 0.6, melody: '. . g3 -' }] },
  /** Countdown "3, 2, 1, go": one beep per second. The last beep is higher and longer. */
  'sound/dududoo.mp3': { secondsPerBar: 4, parts: [{ instrument: createBeep(0.09), volume: 1, melody: 'a4 a4 a4 .' }, { instrument: createBeep(0.22), volume: 1, melody: '. . . a5' }] },
  'sound/test.mp3': { secondsPerBar: 0.75, parts: [{ instrument: musicBox, volume: 1, melody: 'c5 e5 g5' }] },
}
