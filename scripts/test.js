/** Everything that must hold: types, style, unit tests, the build, and what a person does in a real browser. */
import { spawn, spawnSync } from 'node:child_process'
import process from 'node:process'
import { findChromium } from './chromium.js'
import { needFolder, needNode, needPackages, needSettings } from './prepare.js'

const begun = Date.now()
const seconds = since => `${((Date.now() - since) / 1000).toFixed(1)} s`

/** Runs a program with Node and gives what it said if it failed, so that steps beside each other don't mix. */
function step(name, ...program) {
  const since = Date.now()
  return new Promise((resolve) => {
    const child = spawn(process.execPath, program, { env: { ...process.env, FORCE_COLOR: process.stdout.isTTY ? '1' : '0' } })
    let output = ''
    child.stdout.on('data', text => output += text)
    child.stderr.on('data', text => output += text)
    child.on('exit', (code) => {
      console.log(`${code === 0 ? '✓' : '✗'} ${name} (${seconds(since)})`)
      resolve(code !== 0 ? `\n${output}\n${name} failed.` : '')
    })
  })
}

try {
  needNode()
  needFolder('test')
  needPackages()
  needSettings()
  const chromium = findChromium()

  const failures = await Promise.all([
    step('types', 'node_modules/vue-tsc/bin/vue-tsc.js', '--noEmit'),
    step('style and import directions', 'node_modules/eslint/bin/eslint.js', '.', '--max-warnings', '0'),
    step('unit tests', 'node_modules/vitest/vitest.mjs', 'run', '--reporter=dot'),
    step('pictures, sounds and builds', '--import', 'tsx', 'scripts/make.ts'),
  ])
  if (failures.some(Boolean))
    throw new Error(failures.join(''))
  const { status } = spawnSync(process.execPath, ['node_modules/@playwright/test/cli.js', 'test', ...process.argv.slice(2)], { stdio: 'inherit', env: { ...process.env, CHROMIUM: chromium } })
  if (status)
    throw new Error('\nThe browser tests failed.')
  console.log(`✓ all of it in ${seconds(begun)}`)
}
catch (error) {
  console.error(error instanceof Error ? error.message : error)
  process.exit(1)
}
