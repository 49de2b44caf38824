import type { Wave } from './wave'
import { Buffer } from 'node:buffer'
import { createMp3Encoder } from 'wasm-media-encoders'
import { rate } from './wave'

/** Samples in a frame at this rate, and those that the encoder puts before the first one of ours. */
const frame = 576
const encoderDelay = 576

interface Settings {
  /** Thousands of bits in a second. */
  bitrate: 32 | 48
  /** The end runs on into the start. */
  loop?: boolean
}

/** The wave as an MP3 file that tells its exact length, so that it starts at once and can run round without a gap. */
export async function mp3(wave: Wave, { bitrate, loop }: Settings): Promise<Uint8Array> {
  // What stands around the loop, heard by the encoder only, so that nothing breaks off at the seam.
  const around = loop ? 2 * frame : 0
  const heard = new Float32Array(wave.length + 2 * around)
  heard.set(wave, around)
  heard.set(wave.subarray(wave.length - around))
  heard.set(wave.subarray(0, around), around + wave.length)

  // An encoder of its own: two clips may be made at the same time.
  const encoder = await createMp3Encoder()
  encoder.configure({ sampleRate: rate, channels: 1, bitrate })
  // Both steps answer in the same memory.
  const start = Buffer.from(encoder.encode([heard]))
  const sound = Buffer.concat([start, encoder.finalize()])

  const frames = Math.round(sound.length / (frame / 8 * bitrate * 1000 / rate))
  const before = encoderDelay + around
  return Buffer.concat([lengthFrame(sound, frames, before, frames * frame - before - wave.length), sound])
}

/** A silent first frame, known to every player, that says how many samples to leave out at both ends. */
function lengthFrame(sound: Buffer, frames: number, before: number, after: number) {
  const tag = Buffer.alloc(Math.floor(frame / 8 * 64000 / rate))
  sound.copy(tag, 0, 0, 4)
  tag[2] = 0x80 | (sound[2]! & 0x0C) // 64 kbit/s, which gives room for all of this
  tag.write('Info', 13)
  tag.writeUInt32BE(0x0F, 17)
  tag.writeUInt32BE(frames, 21)
  tag.writeUInt32BE(tag.length + sound.length, 25)
  for (let percent = 0; percent < 100; percent++)
    tag[29 + percent] = Math.floor(percent * 2.56)
  tag.write('LAME3.100', 133)
  tag.writeUIntBE(before * 4096 + after, 154, 3)
  return tag
}
