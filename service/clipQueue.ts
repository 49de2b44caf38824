/**
 * Creates one speech clip at a time, the shortest text first. Otherwise a child who needs a single number would have to
 * wait for long texts of other users.
 */
import { loadModuleInWorker } from './workerThread'

const runInWorker = loadModuleInWorker<typeof import('./spokenClip')>(new URL('./spokenClip.ts', import.meta.url))

export interface ClipSettings {
  /** A number is a pause in milliseconds. */
  wordsAndPauses: (string | number)[]
  speed: number
  textLength: number
}

interface WaitingClip {
  settings: ClipSettings
  resolve: (clip: Uint8Array) => void
  reject: (error: unknown) => void
}

const waitingClips: WaitingClip[] = []
let isCreatingClips = false

/** Returns an MP3 clip as soon as it is created. */
export function queueClipCreation(settings: ClipSettings): Promise<Uint8Array> {
  return new Promise((resolve, reject) => {
    waitingClips.push({ settings, resolve, reject })
    if (!isCreatingClips)
      void createWaitingClips()
  })
}

/** Creates clips until none is waiting. New clips can be added in the meantime. */
async function createWaitingClips(): Promise<void> {
  isCreatingClips = true
  while (waitingClips.length) {
    waitingClips.sort((a, b) => a.settings.textLength - b.settings.textLength)
    const { settings, resolve, reject } = waitingClips.shift()!
    await runInWorker('createMp3Clip', settings.wordsAndPauses, settings.speed).then(resolve, reject)
  }
  isCreatingClips = false
}
