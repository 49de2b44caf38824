import { Buffer } from 'node:buffer'
import { sampleRate } from './wave'

/** Returns the length of an MP3 file in seconds. Works only for files that `encodeMp3` has created. */
export function getMp3Seconds(mp3File: Uint8Array): number {
  const file = Buffer.from(mp3File)
  const skippedSamples = file.readUIntBE(154, 3)
  return (file.readUInt32BE(21) * 576 - (skippedSamples >> 12) - (skippedSamples & 0xFFF)) / sampleRate
}
