/** A small synthesiser that plays notes into a wave. */
import type { Wave } from './wave'
import { createSeededRandom } from '@/utils/random'
import { createSilence, sampleRate } from './wave'

export interface Instrument {
  /**
   * Sine tones that together make up the sound. `frequencyFactor` is relative to the pitch of the note. A tone fades to
   * a third of its volume within `decaySeconds`. Without `decaySeconds`, its volume stays the same.
   */
  tones?: [frequencyFactor: number, volume: number, decaySeconds?: number][]
  /** Noise around the pitch, such as the breath of a flute player. The narrower the noise, the clearer the pitch. */
  noise?: { volume: number, narrowness: number, decaySeconds?: number }
  /** Seconds until a note reaches its full volume. */
  attackSeconds?: number
  /** Seconds in which a note fades to a third of its volume after it has ended. */
  releaseSeconds?: number
  /** The pitch starts at `startFactor` times the note's pitch, and reaches the note's pitch after about `seconds`. */
  pitchSlide?: [startFactor: number, seconds: number]
  /** Vibrato: how far the pitch moves up and down (as a share of the pitch), and how many times per second. */
  vibrato?: [depth: number, timesPerSecond: number]
}

export interface Note {
  instrument: Instrument
  /** Start time in seconds. */
  startTime: number
  /** In seconds. */
  duration: number
  /** In hertz. */
  pitch: number
  volume: number
}

/**
 * Returns the factor by which the volume changes with each sample, so that a third of it remains after `seconds`.
 * Without `seconds`, the volume stays the same.
 */
const decayPerSample = (seconds?: number) => seconds ? Math.exp(-1 / (seconds * sampleRate)) : 1

/** Adds a note to the wave. In a loop, the part of the note after the end of the wave is added to its beginning. */
function addNote(wave: Wave, { instrument, startTime, duration, pitch, volume: noteVolume }: Note, isLoop: boolean) {
  const { noise, attackSeconds = 0.004, releaseSeconds = 0.05, pitchSlide: [slideStart, slideSeconds] = [1, 1], vibrato: [vibratoDepth, vibratoRate] = [0, 0] } = instrument
  const tones = (instrument.tones ?? [])
    .filter(([frequencyFactor]) => frequencyFactor * pitch < 0.45 * sampleRate)
    .map(([frequencyFactor, loud, decaySeconds]) => ({ turn: 2 * Math.PI * frequencyFactor, loud, fade: decayPerSample(decaySeconds) }))
  const nextNoiseSample = noise && createNoise(createSeededRandom(Math.round(startTime * 1000)), noise)
  const start = Math.round(startTime * sampleRate)
  const sampleCount = Math.round((duration + releaseSeconds * 6) * sampleRate)
  const end = isLoop ? sampleCount : Math.min(sampleCount, wave.length - start)
  const slideDecay = decayPerSample(slideSeconds)
  const releaseDecay = decayPerSample(releaseSeconds)
  let pitchOffset = slideStart - 1
  let phase = 0
  let volume = noteVolume
  for (let i = 0; i < end; i++) {
    const hertz = pitch * (1 + pitchOffset) * (vibratoDepth ? 1 + vibratoDepth * Math.sin(2 * Math.PI * vibratoRate * i / sampleRate) : 1)
    pitchOffset *= slideDecay
    phase += hertz / sampleRate
    let sample = nextNoiseSample ? nextNoiseSample(hertz) : 0
    for (const tone of tones) {
      sample += tone.loud * Math.sin(tone.turn * phase)
      tone.loud *= tone.fade
    }
    if (i > duration * sampleRate)
      volume *= releaseDecay
    wave[(start + i) % wave.length]! += volume * Math.min(1, i / (attackSeconds * sampleRate)) * sample
  }
}

/**
 * Returns a function that returns the next sample of noise around a pitch. The noise goes through a state variable
 * filter, because this kind of filter stays stable while the pitch changes.
 */
function createNoise(random: () => number, { volume, narrowness, decaySeconds }: NonNullable<Instrument['noise']>) {
  const decay = decayPerSample(decaySeconds)
  let band = 0
  let low = 0
  return (hertz: number) => {
    const cutoff = Math.tan(Math.PI * Math.min(hertz / sampleRate, 0.45))
    const high = (random() * 2 - 1 - low - (1 / narrowness + cutoff) * band) / (1 + cutoff * (cutoff + 1 / narrowness))
    const bandPass = band + cutoff * high
    band = bandPass + cutoff * high
    low += 2 * cutoff * bandPass
    volume *= decay
    return volume * bandPass
  }
}

/** Adds reverb (the echoes of a small room): four delays of different length, each repeated more quietly. */
function addReverb(wave: Wave, isLoop: boolean): Wave {
  const echoes = [0.0297, 0.0371, 0.0411, 0.0437].map(seconds => ({ line: createSilence(seconds), at: 0, dark: 0 }))
  const result = wave.slice()
  // A loop is processed twice, so that its beginning also contains the echoes of its end.
  for (let round = isLoop ? 2 : 1; round > 0; round--) {
    wave.forEach((sample, i) => {
      let echoSum = 0
      for (const echo of echoes) {
        const delayed = echo.line[echo.at]!
        echo.dark += 0.6 * (delayed - echo.dark)
        echo.line[echo.at] = sample + 0.6 * echo.dark
        echo.at = (echo.at + 1) % echo.line.length
        echoSum += delayed
      }
      result[i] = sample + 0.05 * echoSum
    })
  }
  return result
}

/** Plays notes into a new wave of the given length. With `loop`, the wave can be repeated without a click. */
export function createWaveFromNotes(notes: Note[], seconds: number, { loop = false } = {}): Wave {
  const wave = createSilence(seconds)
  for (const note of notes)
    addNote(wave, note, loop)
  return addReverb(wave, loop)
}
