/**
 * Creates all pictures, sounds and animations in `public/pixi/`. Skips each file whose source hasn't changed since the
 * last run.
 */
import type { ArtFile } from './artFile'
import { createHash } from 'node:crypto'
import { existsSync } from 'node:fs'
import { mkdir, readFile, rm, writeFile } from 'node:fs/promises'
import { cpus } from 'node:os'
import { dirname, join } from 'node:path'
import { listHandAnimationFiles } from './hands'
import { listPictureFiles } from './pictures'
import { listSoundFiles } from './sounds'

const outputFolder = 'public/pixi'
const fingerprintsFile = '.cache/art.json'

const pictureFiles = [...await listPictureFiles(), ...await listHandAnimationFiles()]
const soundFiles = await listSoundFiles()
const allFiles = [...pictureFiles, ...soundFiles]
const savedFingerprints: Record<string, string> = await readFile(fingerprintsFile, 'utf8').then(JSON.parse).catch(() => ({}))
const previousFingerprints = JSON.stringify(savedFingerprints)
const getFingerprint = (artFile: ArtFile) => createHash('sha256').update(artFile.source).digest('hex').slice(0, 16)

const newFingerprints = new Map(allFiles.map(artFile => [artFile.file, getFingerprint(artFile)]))
const isOutdated = ({ file }: ArtFile) => savedFingerprints[file] !== newFingerprints.get(file) || !existsSync(join(outputFolder, file))

for (const file of Object.keys(savedFingerprints).filter(file => !newFingerprints.has(file))) {
  await rm(join(outputFolder, file), { force: true })
  delete savedFingerprints[file]
}

let createdCount = 0
async function createFiles(queue: ArtFile[]) {
  for (let artFile = queue.shift(); artFile; artFile = queue.shift()) {
    const path = join(outputFolder, artFile.file)
    await mkdir(dirname(path), { recursive: true })
    await writeFile(path, await artFile.make())
    savedFingerprints[artFile.file] = newFingerprints.get(artFile.file)!
    createdCount++
    if (process.stdout.isTTY)
      process.stdout.write(`\r  ${createdCount} created \x1B[K`)
  }
}
try {
  // sharp draws the pictures on its own threads, while this thread creates the sounds.
  const outdatedPictures = pictureFiles.filter(isOutdated)
  const outdatedSounds = soundFiles.filter(isOutdated)
  if (outdatedPictures.length || outdatedSounds.length)
    console.log('  creating pictures and sounds…')
  await Promise.all([createFiles(outdatedSounds), ...cpus().map(() => createFiles(outdatedPictures))])
}
finally {
  // Save the fingerprints even after an error, so that the next run creates only the remaining files. Without a change,
  // write nothing: the user who starts the server may be allowed to write only into `.data`.
  if (JSON.stringify(savedFingerprints) !== previousFingerprints) {
    await mkdir(dirname(fingerprintsFile), { recursive: true })
    await writeFile(fingerprintsFile, JSON.stringify(savedFingerprints, null, 1))
  }
}
const clearLine = process.stdout.isTTY ? '\r\x1B[K' : ''
console.log(`${clearLine}  pictures and sounds: ${createdCount} created, ${allFiles.length - createdCount} unchanged`)
