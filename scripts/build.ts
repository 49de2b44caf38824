/** Makes what is served: the pictures and sounds, then both editions, each only when something it is made from has changed. */
import { spawn } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import process from 'node:process'

export const phoneEditions = ['student', 'teacher'] as const

/** Runs a program with Node; its output is shown only when it fails, unless it is `shown`. */
function run(program: string[], shown = false) {
  return new Promise<void>((resolve, reject) => {
    const child = spawn(process.execPath, program, { stdio: shown ? 'inherit' : 'pipe' })
    let output = ''
    child.stdout?.on('data', text => output += text)
    child.stderr?.on('data', text => output += text)
    child.on('exit', code => code !== 0 ? reject(new Error(`${output}\n${program.join(' ')} failed.`)) : resolve())
  })
}

export async function makeArt() {
  await run(['--import', 'tsx', 'art/index.ts'], true)
}

export async function buildEditions() {
  const sources = fingerprint()
  await Promise.all(phoneEditions.map(async (edition) => {
    const stamp = `.cache/built-${edition}`
    // With the time of what lies there, since a build made by hand takes the same place.
    const built = () => `${sources} ${statSync(`dist/${edition}/index.html`, { throwIfNoEntry: false })?.mtimeMs}`
    if (existsSync(stamp) && readFileSync(stamp, 'utf8') === built())
      return
    console.log(`  building the ${edition} edition…`)
    await run(['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'warn', '--mode', edition])
    mkdirSync('.cache', { recursive: true })
    writeFileSync(stamp, built())
  }))
}

/** Changes whenever a build would come out differently. */
function fingerprint() {
  const hash = createHash('sha256')
  const settings = Object.entries(process.env).filter(([name]) => name.startsWith('VITE_')).sort()
  hash.update(JSON.stringify(settings))
  const sources = readdirSync('src', { recursive: true, withFileTypes: true }).filter(entry => entry.isFile()).map(entry => join(entry.parentPath, entry.name)).sort()
  for (const file of ['index.html', 'vite.config.ts', 'package.json', 'package-lock.json', '.env.local', '.cache/art.json', 'scripts/postcss-dp.ts', 'scripts/postcss-engines.ts', ...sources])
    hash.update(file).update(existsSync(file) ? readFileSync(file) : '')
  return hash.digest('hex')
}
