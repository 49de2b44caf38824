import { encodeMp3 } from '../art/sounds/mp3'
import { createMandarinSpeech } from '../art/sounds/voice'
import { createSilence, normalizeLoudness, trimSilence } from '../art/sounds/wave'

/** Creates an MP3 clip from texts and pauses. A number is a pause in milliseconds. */
export async function createMp3Clip(wordsAndPauses: (string | number)[], speed: number): Promise<Uint8Array> {
  const sound = trimSilence(normalizeLoudness(await createMandarinSpeech(wordsAndPauses, speed), 0.2), 0.03)
  return encodeMp3(sound.length ? sound : createSilence(0.1), { bitrate: 32 })
}
