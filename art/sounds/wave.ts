import { Buffer } from 'node:buffer'

/** Mono sound: samples from -1 to 1. */
export type Wave = Float32Array<ArrayBuffer>

/** Samples per second of all sounds. The text-to-speech program uses this rate. It is enough for a tablet's speaker. */
export const sampleRate = 22050

export const createSilence = (seconds: number): Wave => new Float32Array(Math.round(seconds * sampleRate))

/** Removes the silence at both ends, and fades the sound out during its last `fadeOutSeconds`. */
export function trimSilence(wave: Wave, fadeOutSeconds: number): Wave {
  const isAudible = (sample: number) => Math.abs(sample) > 0.01
  const result = wave.slice(Math.max(0, wave.findIndex(isAudible)), wave.reduce((end, sample, index) => isAudible(sample) ? index + 1 : end, 0))
  const fade = (seconds: number, getSampleIndex: (step: number) => number) => {
    const steps = Math.min(Math.round(seconds * sampleRate), result.length)
    for (let step = 0; step < steps; step++)
      result[getSampleIndex(step)]! *= step / steps
  }
  fade(0.002, step => step)
  fade(fadeOutSeconds, step => result.length - 1 - step)
  return result
}

/** Removes the frequencies below `minHertz` (a high-pass filter). */
export function removeLowFrequencies(minHertz: number, wave: Wave): Wave {
  const factor = Math.exp(-2 * Math.PI * minHertz / sampleRate)
  let filtered = 0
  let previous = 0
  return wave.map((sample) => {
    filtered = factor * (filtered + sample - previous)
    previous = sample
    return filtered
  })
}

/** Returns the average power around each sample, measured over `seconds`. */
function measurePower(wave: Wave, seconds: number): Wave {
  const halfWindow = Math.round(seconds * sampleRate / 2)
  let sum = 0
  const sums = new Float64Array(wave.length + 1)
  wave.forEach((sample, index) => sums[index + 1] = sum += sample * sample)
  return wave.map((_, index) => (sums[Math.min(index + halfWindow, wave.length)]! - sums[Math.max(index - halfWindow, 0)]!) / (2 * halfWindow))
}

/** Makes the loud syllables of a spoken text quieter, and the quiet syllables louder. */
export function evenOutLoudness(wave: Wave): Wave {
  const powers = measurePower(wave, 0.12)
  return wave.map((sample, index) => sample / (0.02 + Math.sqrt(powers[index]!)) ** 0.65)
}

/** Returns the volume of the loudest 0.1 s. Low notes don't count, because small speakers can't play them. */
export const measureLoudness = (wave: Wave): number => Math.sqrt(measurePower(removeLowFrequencies(250, wave), 0.1).reduce((highest, power) => Math.max(highest, power), 0))

/**
 * Changes the volume of a sound to the target loudness. Compresses high peaks, because cutting them off would distort
 * the sound.
 */
export function normalizeLoudness(wave: Wave, targetLoudness: number): Wave {
  const gain = targetLoudness / (measureLoudness(wave) || 1)
  const threshold = 0.6
  const headroom = 0.22
  return wave.map((sample) => {
    const amplitude = Math.abs(sample * gain)
    return Math.sign(sample) * (amplitude < threshold ? amplitude : threshold + headroom * Math.tanh((amplitude - threshold) / headroom))
  })
}

/** Encodes a sound as a 16-bit WAV file. */
export function encodeWav(wave: Wave): Uint8Array {
  const file = Buffer.alloc(44 + wave.length * 2)
  file.write('RIFF', 0)
  file.writeUInt32LE(36 + wave.length * 2, 4)
  file.write('WAVEfmt ', 8)
  file.writeUInt32LE(16, 16)
  file.writeUInt16LE(1, 20)
  file.writeUInt16LE(1, 22)
  file.writeUInt32LE(sampleRate, 24)
  file.writeUInt32LE(sampleRate * 2, 28)
  file.writeUInt16LE(2, 32)
  file.writeUInt16LE(16, 34)
  file.write('data', 36)
  file.writeUInt32LE(wave.length * 2, 40)
  wave.forEach((sample, index) => file.writeInt16LE(Math.round(sample * 32767), 44 + index * 2))
  return file
}
