/** Creates Mandarin speech clips as MP3, and caches them in a folder. */
import type { ClipSettings } from './clipQueue'
import { createHash, randomUUID } from 'node:crypto'
import { mkdir, readFile, rename, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { clamp } from 'es-toolkit'
import { readModuleSources } from '../art/sounds/moduleSources'
import { queueClipCreation } from './clipQueue'

const cacheFolder = '.cache/speech'
/**
 * Maximum number of characters in a clip, enough for the two longest numbers of a question. The rest of a longer text
 * is not spoken.
 */
const maxTextLength = 150
/** Matches a pause mark such as "[p50]". */
const pauseMark = /\[p(\d{1,2})\]/
/** Matches the position between a number and an operator. */
const positionBeforeOperator = /(?<=[零一二三四五六七八九十百千万亿])(?=[加减乘除])/g
/** Clips that are being loaded or created, by file name. */
const pendingClips = new Map<string, Promise<Uint8Array>>()
let sourceCode: Promise<string[]> | undefined

/** Splits a text at its pause marks. */
function splitIntoWordsAndPauses(text: string): ClipSettings['wordsAndPauses'] {
  // A short pause before each operator makes the question easier to understand.
  const textWithAllPauses = text.replace(positionBeforeOperator, '[p10]')
  // `split` also returns what the group in `pauseMark` matches, so every second part is the length of a pause.
  const parts = textWithAllPauses.split(pauseMark)
  return parts.map((part, index) => index % 2 ? Number(part) * 8 : part)
}

/**
 * Returns an MP3 clip of the spoken text. A mark such as "[p50]" makes a pause of 50 × 8 ms. Speed 1 is right for a
 * child who listens to numbers.
 */
export async function createSpokenClip(text: string, speed: number): Promise<Uint8Array> {
  const spokenText = text.slice(0, maxTextLength)
  const wordsAndPauses = splitIntoWordsAndPauses(spokenText)
  const limitedSpeed = clamp(speed || 1, 0.5, 2.5)
  // The file name depends on the source code of the speech output, so that new code creates new clips.
  sourceCode ??= readModuleSources('../../service/speech', '../../service/spokenClip', 'wave', 'mp3', 'voice')
  const clipSource = JSON.stringify([wordsAndPauses, limitedSpeed, await sourceCode])
  const fileName = createHash('sha256').update(clipSource).digest('hex').slice(0, 32)

  const pendingClip = pendingClips.get(fileName)
  if (pendingClip)
    return pendingClip
  const clip = loadOrCreateClip(fileName, { wordsAndPauses, speed: limitedSpeed, textLength: spokenText.length })
    .finally(() => pendingClips.delete(fileName))
  pendingClips.set(fileName, clip)
  return clip
}

/** Returns a clip from the cache, or creates the clip and adds it to the cache. */
async function loadOrCreateClip(fileName: string, settings: ClipSettings): Promise<Uint8Array> {
  const path = join(cacheFolder, `${fileName}.mp3`)
  const cachedClip = await readFile(path).catch(() => undefined)
  if (cachedClip)
    return cachedClip
  const clip = await queueClipCreation(settings)
  // If the disk is full, the child still hears the clip.
  await saveClip(path, clip).catch(() => {})
  return clip
}

/** The file gets its final name only when it is complete, so that no other request reads half a file. */
async function saveClip(path: string, clip: Uint8Array): Promise<void> {
  const temporaryPath = `${path}.${randomUUID()}`
  try {
    await mkdir(cacheFolder, { recursive: true })
    await writeFile(temporaryPath, clip)
    await rename(temporaryPath, path)
  }
  catch (error) {
    await rm(temporaryPath, { force: true })
    throw error
  }
}
