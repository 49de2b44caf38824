/** Spoken clips of the service: Mandarin as MP3, kept in a folder after the first time. */
import { createHash, randomUUID } from 'node:crypto'
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { clamp, limitAsync } from 'es-toolkit'
import { mp3 } from '../art/sounds/mp3'
import { tools } from '../art/sounds/tools'
import { say } from '../art/sounds/voice'
import { levelled, silence, trimmed } from '../art/sounds/wave'

const folder = '.cache/speech'
/** No question is longer; what comes from outside may be. */
const longest = 400
/** A pause mark, which says its length, or the place before an operator, where a short breath helps the ear. */
const pause = /\[p(\d{1,2})\]|(?<=[零一二三四五六七八九十百千万亿])(?=[加减乘除])/
/** One after another: the program is large, and a class that listens at once would all wait for the last clip. */
const inTurn = limitAsync(say, 1)
const making = new Map<string, Promise<Uint8Array>>()
let recipe: Promise<string[]> | undefined

/** Speaks a text; a mark like "[p50]" in it is a pause, and 1 is the speed for a child who listens for numbers. */
export async function speak(text: string, speed: number): Promise<Uint8Array> {
  const words = text.slice(0, longest).split(pause).map((part, at) => at % 2 ? Number(part ?? 10) * 8 : part)
  const pace = clamp(speed || 1, 0.5, 2.5)
  recipe ??= tools('../../service/speech', 'wave', 'mp3', 'voice')
  const name = createHash('sha256').update(JSON.stringify([words, pace, await recipe])).digest('hex').slice(0, 32)

  const clip = making.get(name) ?? kept(name, async () => {
    const wave = trimmed(levelled(await inTurn(words, pace), 0.2), 0.03)
    return mp3(wave.length ? wave : silence(0.1), { bitrate: 32 })
  }).finally(() => making.delete(name))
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
