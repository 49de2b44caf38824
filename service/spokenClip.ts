import { mp3 } from '../art/sounds/mp3'
import { say } from '../art/sounds/voice'
import { levelled, silence, trimmed } from '../art/sounds/wave'

/** Texts and pauses, in milliseconds, as an MP3 clip. */
export async function spokenClip(words: (string | number)[], pace: number): Promise<Uint8Array> {
  const wave = trimmed(levelled(await say(words, pace), 0.2), 0.03)
  return mp3(wave.length ? wave : silence(0.1), { bitrate: 32 })
}
