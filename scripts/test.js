/**
 * Runs all checks: types, linter, unit tests, build and browser tests. With arguments, runs only the build and the
 * browser tests, and passes the arguments to Playwright.
 */
import { spawn, spawnSync } from 'node:child_process'
import process from 'node:process'
import { findChromium } from './chromium.js'
import { checkNodeVersion, checkProjectFolderNames, createMissingAccountKey, installMissingPackages } from './prepare.js'

const startTime = Date.now()
const playwrightArguments = process.argv.slice(2)
const runsOnlyBrowserTests = playwrightArguments.length > 0
const formatTimeSince = time => `${((Date.now() - time) / 1000).toFixed(1)} s`

/**
 * Runs a script with Node. Returns its output if it has failed, otherwise an empty string. The output isn't printed
 * directly, because several checks run at the same time and their outputs would mix.
 */
function runCheck(name, ...scriptAndArguments) {
  const checkStartTime = Date.now()
  return new Promise((resolve) => {
    const child = spawn(process.execPath, scriptAndArguments, { env: { ...process.env, FORCE_COLOR: process.stdout.isTTY ? '1' : '0' } })
    let output = ''
    child.stdout.on('data', text => output += text)
    child.stderr.on('data', text => output += text)
    child.on('exit', (code) => {
      console.log(`${code === 0 ? '✓' : '✗'} ${name} (${formatTimeSince(checkStartTime)})`)
      resolve(code !== 0 ? `\n${output}\n${name} failed.` : '')
    })
  })
}

try {
  checkNodeVersion()
  checkProjectFolderNames('test')
  installMissingPackages()
  createMissingAccountKey()
  process.env.CHROMIUM = findChromium()

  const checks = runsOnlyBrowserTests
    ? []
    : [
        runCheck('types', 'node_modules/vue-tsc/bin/vue-tsc.js', '--noEmit'),
        runCheck('style and import directions', 'node_modules/eslint/bin/eslint.js', '.', '--max-warnings', '0'),
        runCheck('unit tests', 'node_modules/vitest/vitest.mjs', 'run', '--reporter=dot'),
      ]
  const build = runCheck('pictures, sounds and builds', '--import', 'tsx', 'scripts/buildAll.ts')
  const failures = await Promise.all([...checks, build])
  if (failures.some(Boolean))
    throw new Error(failures.join(''))
  const { status } = spawnSync(process.execPath, ['node_modules/@playwright/test/cli.js', 'test', ...playwrightArguments], { stdio: 'inherit' })
  // The status is null if Playwright was killed.
  if (status !== 0)
    throw new Error('\nThe browser tests failed.')
  console.log(`✓ ${runsOnlyBrowserTests ? 'the browser tests' : 'all checks'} passed in ${formatTimeSince(startTime)}`)
}
catch (error) {
  console.error(error instanceof Error ? error.message : error)
  process.exit(1)
}
