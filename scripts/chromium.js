/** A Chromium for the browser tests: one made for them, from the machine or installed now, else a whole one. */
import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import process from 'node:process'

/** Made for tests: it opens no pages of its own beside each of theirs, which takes half of the time. */
const shells = ['chromium-headless-shell', 'chrome-headless-shell']
const browsers = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']

function onPath(names) {
  const folders = (process.env.PATH ?? '').split(delimiter)
  return folders.flatMap(folder => names.map(name => join(folder, name))).find(existsSync)
}

const run = (command, args) => spawnSync(command, args, { stdio: ['ignore', 'ignore', 'inherit'] }).status === 0

const install = name => process.getuid?.() === 0 && run('apt-get', ['install', '-y', '-qq', name]) ? onPath([name]) : undefined

/** The path of the browser; empty for Playwright's own. */
export function findChromium() {
  const found = process.env.CHROMIUM || onPath(shells)
  if (found)
    return found
  console.log('Installing a Chromium for the browser tests…')
  if (process.getuid?.() === 0)
    run('apt-get', ['update', '-qq'])
  const shell = install(shells[0])
  if (shell)
    return shell
  if (run(process.execPath, ['node_modules/@playwright/test/cli.js', 'install', '--only-shell', 'chromium']))
    return ''
  const whole = onPath(browsers) ?? install(browsers[0])
  if (whole)
    return whole
  throw new Error('No Chromium was found and none could be installed. Install Chromium or Chrome, or name one: CHROMIUM=/path/to/chromium npm test')
}
