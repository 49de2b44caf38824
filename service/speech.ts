/** Spoken clips of the service: Mandarin as MP3, kept in a folder after the first time. */
import { createHash, randomUUID } from 'node:crypto'
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { clamp, minBy, pull } from 'es-toolkit'
import { tools } from '../art/sounds/tools'
import { aside } from './aside'

const folder = '.cache/speech'
/** The two longest numbers of a question; what comes from outside may be longer. */
const longest = 150
/** A pause mark, which says its length, or the place before an operator, where a short breath helps the ear. */
const pause = /\[p(\d{1,2})\]|(?<=[零一二三四五六七八九十百千万亿])(?=[加减乘除])/
const voice = aside<typeof import('./spokenClip')>(new URL('./spokenClip.ts', import.meta.url))
const making = new Map<string, Promise<Uint8Array>>()
let recipe: Promise<string[]> | undefined

/** Speaks a text; a mark like "[p50]" in it is a pause, and 1 is the speed for a child who listens for numbers. */
export async function speak(text: string, speed: number): Promise<Uint8Array> {
  text = text.slice(0, longest)
  const words = text.split(pause).map((part, at) => at % 2 ? Number(part ?? 10) * 8 : part)
  const pace = clamp(speed || 1, 0.5, 2.5)
  recipe ??= tools('../../service/speech', '../../service/spokenClip', 'wave', 'mp3', 'voice')
  const name = createHash('sha256').update(JSON.stringify([words, pace, await recipe])).digest('hex').slice(0, 32)

  const clip = making.get(name)
    ?? kept(name, () => inTurn(text.length, () => voice('spokenClip', words, pace))).finally(() => making.delete(name))
  making.set(name, clip)
  return clip
}

/** The file of that name, made first if it isn't there; nobody ever reads half of one. */
async function kept(name: string, make: () => Promise<Uint8Array>) {
  const path = join(folder, `${name}.mp3`)
  const old = await readFile(path).catch(() => undefined)
  if (old)
    return old
  const clip = await make()
  const draft = `${path}.${randomUUID()}`
  await mkdir(folder, { recursive: true })
  await writeFile(draft, clip)
  await rename(draft, path)
  return clip
}

const waiting: { length: number, begin: () => void }[] = []
let speaking = false

/** One clip after another, the shortest text first: a child who listens for a number doesn't wait for the long texts of others. */
async function inTurn<T>(length: number, speak: () => Promise<T>): Promise<T> {
  if (speaking)
    await new Promise<void>(begin => waiting.push({ length, begin }))
  speaking = true
  try {
    return await speak()
  }
  finally {
    const next = minBy(waiting, ({ length }) => length)
    speaking = next !== undefined
    if (next) {
      pull(waiting, [next])
      next.begin()
    }
  }
}
