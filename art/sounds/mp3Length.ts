import { Buffer } from 'node:buffer'
import { sampleRate } from './wave'

/** Returns the length of an MP3 clip in seconds. Works only for clips that `encodeMp3` has created. */
export function getMp3Seconds(clip: Uint8Array): number {
  const file = Buffer.from(clip)
  const skippedSamples = file.readUIntBE(154, 3)
  return (file.readUInt32BE(21) * 576 - (skippedSamples >> 12) - (skippedSamples & 0xFFF)) / sampleRate
}
