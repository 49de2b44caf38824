/** Finds a Chromium for the browser tests, or installs it. */
import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import process from 'node:process'

/**
 * Chromium versions made for automated tests. With them, the tests take half the time, because a full browser opens
 * additional pages of its own for each test page.
 */
const headlessShells = ['chromium-headless-shell', 'chrome-headless-shell']
const fullBrowsers = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']

function findInPath(names) {
  const folders = (process.env.PATH ?? '').split(delimiter)
  return folders.flatMap(folder => names.map(name => join(folder, name))).find(existsSync)
}

const runCommand = (command, args) => spawnSync(command, args, { stdio: ['ignore', 'ignore', 'inherit'] }).status === 0

const installWithApt = name => process.getuid?.() === 0 && runCommand('apt-get', ['install', '-y', '-qq', name]) ? findInPath([name]) : undefined

/** Returns the path of the browser. An empty string means that Playwright's own browser is used. */
export function findChromium() {
  const installed = process.env.CHROMIUM || findInPath(headlessShells)
  if (installed)
    return installed
  console.log('Installing a Chromium for the browser tests…')
  if (process.getuid?.() === 0)
    runCommand('apt-get', ['update', '-qq'])
  const headlessShell = installWithApt(headlessShells[0])
  if (headlessShell)
    return headlessShell
  if (runCommand(process.execPath, ['node_modules/@playwright/test/cli.js', 'install', '--only-shell', 'chromium']))
    return ''
  const fullBrowser = findInPath(fullBrowsers) ?? installWithApt(fullBrowsers[0])
  if (fullBrowser)
    return fullBrowser
  throw new Error('Chromium was not found and could not be installed. Install Chromium or Chrome, or set the environment variable CHROMIUM to the path of a browser.')
}
