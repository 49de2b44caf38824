/** Creates Mandarin speech clips as MP3. */
import { clamp } from 'es-toolkit'
import { loadOnce } from '@/utils/loadOnce'
import { runInQueue } from './taskQueues'
import { loadModuleInWorker } from './workerThread'

const runInWorker = loadModuleInWorker<typeof import('./spokenClip')>(new URL('./spokenClip.ts', import.meta.url))

/**
 * Maximum number of characters in a clip, enough for the two longest numbers of a question. The rest of a longer text
 * is not spoken.
 */
const maxTextLength = 150
/** Matches a pause mark such as "[p50]". */
const pauseMark = /\[p(\d{1,2})\]/
/** Matches the position between a number and an operator. */
const positionBeforeOperator = /(?<=[零一二三四五六七八九十百千万亿])(?=[加减乘除])/g

/** The clips that were created last, by speed and text. The children of a class often hear the same numbers. */
const latestClips = new Map<string, Promise<Uint8Array>>()
/** Enough for all numbers of a long homework. A clip of a number has about 10 kB. */
const maxLatestClips = 1000

/** Splits a text at its pause marks. A number is a pause in milliseconds. */
function splitIntoWordsAndPauses(text: string): (string | number)[] {
  // A short pause before each operator makes the question easier to understand.
  const textWithAllPauses = text.replace(positionBeforeOperator, '[p10]')
  // `split` also returns what the group in `pauseMark` matches, so every second part is the length of a pause.
  const parts = textWithAllPauses.split(pauseMark)
  return parts.map((part, index) => index % 2 ? Number(part) * 8 : part)
}

/**
 * Returns an MP3 clip of the spoken text. A mark such as "[p50]" makes a pause of 50 × 8 ms. Speed 1 is right for a
 * child who listens to numbers. `deviceAddress` is the address of the device that has requested the clip.
 */
export function createSpokenClip(text: string, speed: number, deviceAddress = ''): Promise<Uint8Array> {
  const spokenText = text.slice(0, maxTextLength)
  const limitedSpeed = clamp(speed || 1, 0.5, 2.5)
  const key = `${limitedSpeed} ${spokenText}`
  // The worker thread gets the next text of a device only after the previous one. So devices take turns, and many long
  // texts of one device don't delay the others.
  return latestClips.get(key) ?? runInQueue(deviceAddress, () => {
    const clip = loadOnce(latestClips, key, () => runInWorker('createMp3Clip', splitIntoWordsAndPauses(spokenText), limitedSpeed))
    if (latestClips.size > maxLatestClips)
      latestClips.delete(latestClips.keys().next().value!)
    return clip
  })
}
