/** Creates pictures and sounds, and builds the student and teacher editions. Skips everything that is up to date. */
import { spawn } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import process from 'node:process'

export const phoneEditions = ['student', 'teacher'] as const

/** Runs a script with Node. Its output is shown only if it fails, or always if `isOutputShown` is true. */
function runNode(scriptAndArguments: string[], isOutputShown = false) {
  return new Promise<void>((resolve, reject) => {
    const child = spawn(process.execPath, scriptAndArguments, { stdio: isOutputShown ? 'inherit' : 'pipe' })
    let output = ''
    child.stdout?.on('data', text => output += text)
    child.stderr?.on('data', text => output += text)
    child.on('exit', code => code !== 0 ? reject(new Error(`${output}\n${scriptAndArguments.join(' ')} failed.`)) : resolve())
  })
}

export async function createPicturesAndSounds(): Promise<void> {
  await runNode(['--import', 'tsx', 'art/index.ts'], true)
}

export async function buildStudentAndTeacherEditions(): Promise<void> {
  const sourcesHash = hashSources()
  await Promise.all(phoneEditions.map(async (edition) => {
    const stateFile = `.cache/built-${edition}`
    // Includes the time of the last build, because a developer may have built something else into the same folder.
    const getBuildState = () => `${sourcesHash} ${statSync(`dist/${edition}/index.html`, { throwIfNoEntry: false })?.mtimeMs}`
    if (existsSync(stateFile) && readFileSync(stateFile, 'utf8') === getBuildState())
      return
    console.log(`  building the ${edition} edition…`)
    await runNode(['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'warn', '--mode', edition])
    mkdirSync('.cache', { recursive: true })
    writeFileSync(stateFile, getBuildState())
  }))
}

/** Returns a hash of everything that a build depends on: source files and settings. */
function hashSources() {
  const hash = createHash('sha256')
  const settings = Object.entries(process.env).filter(([name]) => name.startsWith('VITE_')).sort()
  hash.update(JSON.stringify(settings))
  const sources = readdirSync('src', { recursive: true, withFileTypes: true }).filter(entry => entry.isFile()).map(entry => join(entry.parentPath, entry.name)).sort()
  for (const file of ['index.html', 'vite.config.ts', 'package.json', 'package-lock.json', '.env.local', '.cache/art.json', 'scripts/postcss-dp.ts', 'scripts/postcss-engines.ts', ...sources])
    hash.update(file).update(existsSync(file) ? readFileSync(file) : '')
  return hash.digest('hex')
}
