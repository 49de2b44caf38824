/** What has to be there before anything else can run. Plain JavaScript: no package is installed yet. */
import { spawnSync } from 'node:child_process'
import { createHash, randomInt } from 'node:crypto'
import { appendFileSync, existsSync, readFileSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:net'
import { relative, sep } from 'node:path'
import process from 'node:process'

export function needNode() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major < 20 || (major === 20 && minor < 19))
    throw new Error(`Node 20.19 or later is needed; this is ${process.versions.node}. See https://nodejs.org`)
}

/** Names of folders that Node, the build and the unit tests take for something else, so that they end in strange errors. */
const misread = {
  start: /[#?*]|^node_modules$/,
  dev: /[#?*:]|\$[$&`']|^node_modules$/,
  test: /[#?*:%]|^node_modules$/,
}

export function needFolder(command) {
  const name = relative('/', process.cwd()).split(sep).find(name => misread[command].test(name))
  if (name)
    throw new Error(`The tools can't read the name of the folder "${name}". Rename it, or move the project to another one.`)
}

/** The port to listen on, or a plain word when somebody else has it. */
export async function needPort(wanted = '4300', host = 'localhost') {
  const port = Number(wanted)
  if (!Number.isInteger(port) || port < 1 || port > 65535)
    throw new Error(`PORT is "${wanted}"; it must be a number from 1 to 65535.`)
  await new Promise((resolve, reject) => createServer()
    .once('error', ({ code }) => reject(new Error(code === 'EADDRINUSE'
      ? `Port ${port} is taken. Stop the program that uses it, or choose another port: PORT=${port + 1} npm start`
      : `Port ${port} of ${host} can't be used (${code}). Choose another one: PORT=4301 npm start`)))
    .listen(port, host, function () {
      this.close(resolve)
    }))
  return port
}

/** Installs the packages when there are none, or others than the lock file names. */
export function needPackages() {
  const lock = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex')
  const stamp = 'node_modules/.installed'
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === lock)
    return
  console.log('Installing packages…')
  const { status } = spawnSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], { stdio: 'inherit', shell: process.platform === 'win32' })
  if (status !== 0)
    throw new Error('The packages could not be installed. Is the network there? Then run the command again.')
  writeFileSync(stamp, lock)
}

/** The pass phrase of the remembered accounts has no default in the sources: each clone gets its own. */
export function needSettings() {
  const file = '.env.local'
  const text = existsSync(file) ? readFileSync(file, 'utf8') : ''
  if (!process.env.VITE_ACCOUNT_KEY && !/^VITE_ACCOUNT_KEY=./m.test(text))
    appendFileSync(file, `${text && !text.endsWith('\n') ? '\n' : ''}VITE_ACCOUNT_KEY=${randomInt(1_000_000, 10_000_000)}\n`)
}
