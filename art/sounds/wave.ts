import { Buffer } from 'node:buffer'

/** Samples from -1 to 1, one channel. */
export type Wave = Float32Array<ArrayBuffer>

/** Samples in a second, for everything: what the speaking voice gives is enough for a tablet's speaker. */
export const rate = 22050

export const silence = (seconds: number): Wave => new Float32Array(Math.round(seconds * rate))

/** Leaves out what can't be heard before and after; the end runs into silence within some seconds. */
export function trimmed(wave: Wave, fade: number): Wave {
  const heard = (sample: number) => Math.abs(sample) > 0.01
  const kept = wave.slice(Math.max(0, wave.findIndex(heard)), wave.reduce((end, sample, at) => heard(sample) ? at + 1 : end, 0))
  const soften = (seconds: number, at: (step: number) => number) => {
    const steps = Math.min(Math.round(seconds * rate), kept.length)
    for (let step = 0; step < steps; step++)
      kept[at(step)]! *= step / steps
  }
  soften(0.002, step => step)
  soften(fade, step => kept.length - 1 - step)
  return kept
}

/** Leaves out what lies below a pitch. */
export function above(hertz: number, wave: Wave): Wave {
  const keep = Math.exp(-2 * Math.PI * hertz / rate)
  let high = 0
  let last = 0
  return wave.map((sample) => {
    high = keep * (high + sample - last)
    last = sample
    return high
  })
}

/** The power around each sample, over some seconds. */
function power(wave: Wave, seconds: number): Wave {
  const half = Math.round(seconds * rate / 2)
  let sum = 0
  const running = new Float64Array(wave.length + 1)
  wave.forEach((sample, at) => running[at + 1] = sum += sample * sample)
  return wave.map((_, at) => (running[Math.min(at + half, wave.length)]! - running[Math.max(at - half, 0)]!) / (2 * half))
}

/** Brings soft and loud syllables closer together. */
export function evened(wave: Wave): Wave {
  const around = power(wave, 0.12)
  return wave.map((sample, at) => sample / (0.02 + Math.sqrt(around[at]!)) ** 0.65)
}

/** The loudest tenth of a second, as a small speaker gives it, which leaves out the low notes. */
export const loudness = (wave: Wave) => Math.sqrt(power(above(250, wave), 0.1).reduce((most, power) => Math.max(most, power), 0))

/** Brings a sound to a loudness; peaks that would stand out are bent down instead of cut. */
export function levelled(wave: Wave, target: number): Wave {
  const gain = target / (loudness(wave) || 1)
  const knee = 0.6
  const room = 0.22
  return wave.map((sample) => {
    const size = Math.abs(sample * gain)
    return Math.sign(sample) * (size < knee ? size : knee + room * Math.tanh((size - knee) / room))
  })
}

/** The wave as a WAV file of 16 bits. */
export function wav(wave: Wave): Uint8Array {
  const file = Buffer.alloc(44 + wave.length * 2)
  file.write('RIFF', 0)
  file.writeUInt32LE(36 + wave.length * 2, 4)
  file.write('WAVEfmt ', 8)
  file.writeUInt32LE(16, 16)
  file.writeUInt16LE(1, 20)
  file.writeUInt16LE(1, 22)
  file.writeUInt32LE(rate, 24)
  file.writeUInt32LE(rate * 2, 28)
  file.writeUInt16LE(2, 32)
  file.writeUInt16LE(16, 34)
  file.write('data', 36)
  file.writeUInt32LE(wave.length * 2, 40)
  wave.forEach((sample, at) => file.writeInt16LE(Math.round(sample * 32767), 44 + at * 2))
  return file
}
