/**
 * Makes the pictures, sounds and animations from their sources, into `public/pixi/`.
 * What has not changed since the last time is left alone.
 */
import type { Work } from './work'
import { createHash } from 'node:crypto'
import { existsSync } from 'node:fs'
import { mkdir, readFile, rm, writeFile } from 'node:fs/promises'
import { cpus } from 'node:os'
import { dirname, join } from 'node:path'
import { fingers } from './finger'
import { pictures } from './pictures'
import { sounds } from './sounds'

const out = 'public/pixi'
const ledgerFile = '.cache/art.json'

const drawn = [...await pictures(), ...await fingers()]
const played = await sounds()
const works = [...drawn, ...played]
const made: Record<string, string> = await readFile(ledgerFile, 'utf8').then(JSON.parse).catch(() => ({}))
const fingerprint = (work: Work) => createHash('sha256').update(work.source).digest('hex').slice(0, 16)

const wanted = new Map(works.map(work => [work.file, fingerprint(work)]))
const isDue = ({ file }: Work) => made[file] !== wanted.get(file) || !existsSync(join(out, file))

for (const file of Object.keys(made).filter(file => !wanted.has(file))) {
  await rm(join(out, file), { force: true })
  delete made[file]
}

let done = 0
async function makeAll(due: Work[]) {
  for (let work = due.shift(); work; work = due.shift()) {
    const path = join(out, work.file)
    await mkdir(dirname(path), { recursive: true })
    await writeFile(path, await work.make())
    made[work.file] = wanted.get(work.file)!
    done++
    if (process.stdout.isTTY)
      process.stdout.write(`\r  ${done} made \x1B[K`)
  }
}
try {
  // Pictures are painted on threads of their own, while this one makes the sounds.
  const dueDrawings = drawn.filter(isDue)
  await Promise.all([makeAll(played.filter(isDue)), ...cpus().map(() => makeAll(dueDrawings))])
}
finally {
  // Also after a failure, so that the next run goes on from there.
  await mkdir(dirname(ledgerFile), { recursive: true })
  await writeFile(ledgerFile, JSON.stringify(made, null, 1))
}
const clear = process.stdout.isTTY ? '\r\x1B[K' : ''
console.log(`${clear}  pictures and sounds: ${done} made, ${works.length - done} unchanged`)
