/** A Chromium for the browser tests: the machine's own, else one that is installed now. */
import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import process from 'node:process'

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']

function onPath() {
  const folders = (process.env.PATH ?? '').split(delimiter)
  return folders.flatMap(folder => names.map(name => join(folder, name))).find(existsSync)
}

const run = (command, args) => spawnSync(command, args, { stdio: ['ignore', 'ignore', 'inherit'] }).status === 0

/** The path of the browser; empty for Playwright's own. */
export function findChromium() {
  const found = process.env.CHROMIUM || onPath()
  if (found)
    return found
  console.log('Installing Chromium for the browser tests…')
  if (process.getuid?.() === 0 && run('apt-get', ['update', '-qq']) && run('apt-get', ['install', '-y', '-qq', 'chromium']))
    return onPath() ?? ''
  if (run(process.execPath, ['node_modules/@playwright/test/cli.js', 'install', 'chromium']))
    return ''
  throw new Error('No Chromium was found and none could be installed. Install Chromium or Chrome, or name one: CHROMIUM=/path/to/chromium npm test')
}
