/**
 * Checks and prepares everything that the other scripts need: Node, packages, settings. This file is plain JavaScript
 * and imports no packages, because they may not be installed yet.
 */
import { spawnSync } from 'node:child_process'
import { createHash, randomInt } from 'node:crypto'
import { appendFileSync, copyFileSync, existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:net'
import { join, relative, sep } from 'node:path'
import process from 'node:process'

// On a server, NODE_ENV may be "production". Then `npm run dev` would have no hot reload, and unit tests would fail.
delete process.env.NODE_ENV

export function checkNodeVersion() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  // These are the versions that Vite and ESLint support.
  const isSupported = major >= 24 || (major === 22 && minor >= 13) || (major === 20 && minor >= 19)
  if (!isSupported)
    throw new Error(`You need Node 20 (from 20.19), 22 (from 22.13), or 24 and later; this is ${process.versions.node}. See https://nodejs.org`)
}

/** For each command: folder names that Node, Vite or Vitest can't handle. They would fail with confusing errors. */
const unsupportedFolderNames = {
  start: /[#?*]|^node_modules$/,
  dev: /[#?*:]|\$[$&`']|^node_modules$/,
  test: /[#?*:%]|^node_modules$/,
}

export function checkProjectFolderNames(command) {
  const name = relative('/', process.cwd()).split(sep).find(name => unsupportedFolderNames[command].test(name))
  if (name)
    throw new Error(`The build tools don't support the folder name "${name}". Rename the folder, or move the project to another folder.`)
}

function getListenErrorMessage(errorCode, port, host) {
  if (errorCode === 'EADDRINUSE')
    return `Port ${port} is already in use. Stop the program that uses it, or set the environment variable PORT to another port, such as ${port + 1}.`
  // Windows reserves whole ranges of ports, so the next port often can't be used either.
  if (errorCode === 'EACCES')
    return `Port ${port} of ${host} can't be used (${errorCode}). Set the environment variable PORT to another port, such as 8300.`
  return `LISTEN is "${host}" (${errorCode}); it must be localhost, 0.0.0.0 or an address of this computer.`
}

/** Returns an error code if no server can listen on this port and address. */
function findListenError(port, address) {
  return new Promise(resolve => createServer()
    .once('error', ({ code }) => resolve(code))
    .listen(port, address, function () {
      this.close(() => resolve())
    }))
}

/** Returns the port as a number. Throws an error that says what to do if the port is invalid or in use. */
export async function checkPort(portText = '4300', host = 'localhost') {
  const port = Number(portText)
  if (!Number.isInteger(port) || port < 1 || port > 65535)
    throw new Error(`PORT is "${portText}"; it must be a number from 1 to 65535.`)
  let errorCode = await findListenError(port, host)
  // Browsers may look for `localhost` at ::1 first, where another program may use the port.
  if (host === 'localhost' && await findListenError(port, '::1') === 'EADDRINUSE')
    errorCode = 'EADDRINUSE'
  if (errorCode)
    throw new Error(getListenErrorMessage(errorCode, port, host))
  return port
}

function installPackages(folder, ...options) {
  // `--include=dev`, because the user may have configured npm to omit the packages of the build.
  const { status } = spawnSync('npm', ['ci', '--include=dev', '--no-audit', '--no-fund', '--loglevel=error', ...options], { cwd: folder, stdio: 'inherit', shell: process.platform === 'win32' })
  if (status !== 0)
    throw new Error('The packages could not be installed. Check the network connection and whether you may write into this folder. On Windows, also close all other programs that use this folder. Then run the command again.')
}

/** Installs the packages if they are missing or if this version of the project needs other ones. */
export function installMissingPackages() {
  // The entry of the project itself also changes when it needs the same packages as before.
  const { packages: { '': project, ...packages } } = JSON.parse(readFileSync('package-lock.json', 'utf8'))
  const packagesHash = createHash('sha256').update(JSON.stringify(packages)).digest('hex')
  const installedHashFile = 'node_modules/.installed'
  const isUpdate = existsSync(installedHashFile)
  if (isUpdate && readFileSync(installedHashFile, 'utf8') === packagesHash)
    return
  console.log('Installing packages…')
  if (isUpdate) {
    // `npm ci` first deletes the old packages. If it then fails, not even the old version can start. So install the new
    // packages in another folder first. If this succeeds, npm has them in its cache, and needs no connection any more.
    const trialFolder = '.cache/packages'
    mkdirSync(trialFolder, { recursive: true })
    for (const file of ['package.json', 'package-lock.json', '.npmrc'])
      copyFileSync(file, join(trialFolder, file))
    installPackages(trialFolder, '--ignore-scripts')
    // On Windows, a virus scanner may still be reading the new files, so retry.
    rmSync(trialFolder, { recursive: true, maxRetries: 9 })
  }
  installPackages('.')
  writeFileSync(installedHashFile, packagesHash)
}

/**
 * Writes a random VITE_ACCOUNT_KEY into `.env.local` if none is set. The key encrypts the accounts that a device
 * remembers. It isn't in the source code, so that each clone has a different key.
 */
export function createMissingAccountKey() {
  const settingsFile = '.env.local'
  const settings = existsSync(settingsFile) ? readFileSync(settingsFile, 'utf8') : ''
  if (!process.env.VITE_ACCOUNT_KEY && !/^VITE_ACCOUNT_KEY=./m.test(settings))
    appendFileSync(settingsFile, `${settings && !settings.endsWith('\n') ? '\n' : ''}VITE_ACCOUNT_KEY=${randomInt(1_000_000, 10_000_000)}\n`)
}
