import { mp3 } from '../art/sounds/mp3'
import { say } from '../art/sounds/voice'
import { levelled, silence, trimmed } from '../art/sounds/wave'

/** Creates an MP3 clip from texts and pauses. A number is a pause in milliseconds. */
export async function spokenClip(wordsAndPauses: (string | number)[], speed: number): Promise<Uint8Array> {
  const sound = trimmed(levelled(await say(wordsAndPauses, speed), 0.2), 0.03)
  return mp3(sound.length ? sound : silence(0.1), { bitrate: 32 })
}
