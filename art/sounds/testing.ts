import { Buffer } from 'node:buffer'
import { rate } from './wave'

/** Seconds that a player hears of an MP3 made here, by what its first frame says. */
export function secondsOf(clip: Uint8Array) {
  const file = Buffer.from(clip)
  const left = file.readUIntBE(154, 3)
  return (file.readUInt32BE(21) * 576 - (left >> 12) - (left & 0xFFF)) / rate
}
