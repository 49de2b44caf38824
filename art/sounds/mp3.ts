import type { Wave } from './wave'
import { Buffer } from 'node:buffer'
import { createMp3Encoder } from 'wasm-media-encoders'
import { sampleRate } from './wave'

/** Samples in one frame of an MP3 file with our sample rate. Files with a high sample rate have larger frames. */
const samplesPerFrame = 576
/** Silent samples that the encoder adds before the sound. */
const encoderDelay = 576

/** All sounds share the encoder, because creating it takes longer than encoding a spoken number. */
const encoder = await createMp3Encoder()

interface Mp3Options {
  /** In kbit/s. */
  bitrate: 32 | 48
  /** Whether the sound is repeated without a gap. */
  loop?: boolean
}

/**
 * Encodes a sound as an MP3 file. The file contains the exact length of the sound, so that players add no silence
 * before the sound or between two repetitions.
 */
export function encodeMp3(wave: Wave, { bitrate, loop }: Mp3Options): Uint8Array {
  // Encode a loop with its end before it and its start after it. Otherwise there would be a click at each repetition.
  // Players skip these additional samples.
  const paddingLength = loop ? 2 * samplesPerFrame : 0
  const paddedWave = new Float32Array(wave.length + 2 * paddingLength)
  paddedWave.set(wave, paddingLength)
  paddedWave.set(wave.subarray(wave.length - paddingLength))
  paddedWave.set(wave.subarray(0, paddingLength), paddingLength + wave.length)

  encoder.configure({ sampleRate, channels: 1, bitrate })
  // Copy the first result, because `finalize` overwrites it in the encoder's memory.
  const firstPart = Buffer.from(encoder.encode([paddedWave]))
  const encodedSound = Buffer.concat([firstPart, encoder.finalize()])

  const frameCount = Math.round(encodedSound.length / (samplesPerFrame / 8 * bitrate * 1000 / sampleRate))
  const skippedAtStart = encoderDelay + paddingLength
  return Buffer.concat([createInfoFrame(encodedSound, frameCount, skippedAtStart, frameCount * samplesPerFrame - skippedAtStart - wave.length), encodedSound])
}

/** Returns a silent first frame that tells players how many samples to skip at the start and end of the sound. */
function createInfoFrame(encodedSound: Buffer, frameCount: number, skippedAtStart: number, skippedAtEnd: number) {
  const tag = Buffer.alloc(Math.floor(samplesPerFrame / 8 * 64000 / sampleRate))
  encodedSound.copy(tag, 0, 0, 4)
  tag[2] = 0x80 | (encodedSound[2]! & 0x0C) // 64 kbit/s, so that the frame is large enough for all fields below
  tag.write('Info', 13)
  tag.writeUInt32BE(0x0F, 17)
  tag.writeUInt32BE(frameCount, 21)
  tag.writeUInt32BE(tag.length + encodedSound.length, 25)
  for (let percent = 0; percent < 100; percent++)
    tag[29 + percent] = Math.floor(percent * 2.56)
  tag.write('LAME3.100', 133)
  tag.writeUIntBE(skippedAtStart * 4096 + skippedAtEnd, 154, 3)
  return tag
}
