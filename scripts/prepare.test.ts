import type { AddressInfo } from 'node:net'
import { spawnSync } from 'node:child_process'
import { existsSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import process from 'node:process'
import { pathToFileURL } from 'node:url'
import { expect, it, vi } from 'vitest'
// @ts-expect-error -- This script has no types, because it also runs before the packages are installed.
import { checkNodeVersion } from './prepare.js'

it('accepts only the versions of Node that the build tools support', () => {
  const isAccepted = (version: string) => {
    vi.spyOn(process, 'versions', 'get').mockReturnValue({ ...process.versions, node: version })
    try {
      checkNodeVersion()
      return true
    }
    catch {
      return false
    }
  }
  expect(['20.19.0', '22.13.0', '24.0.0', '25.1.0', '26.0.0'].filter(version => !isAccepted(version))).toEqual([])
  expect(['18.20.0', '20.18.3', '21.7.3', '22.12.0', '23.11.1'].filter(isAccepted)).toEqual([])
})

/** Runs Node in another folder. npm can't reach the internet there. */
function runInFolder(folder: string, ...nodeArguments: string[]) {
  const env = { ...process.env, npm_config_registry: 'http://127.0.0.1:1', npm_config_cache: join(folder, 'cache'), npm_config_fetch_retries: '0' }
  return spawnSync(process.execPath, nodeArguments, { cwd: folder, env, encoding: 'utf8' })
}

it('installs packages only if an update needs others, keeps the old ones if this fails, and repairs them after an interruption', () => {
  const project = mkdtempSync(join(tmpdir(), 'project-'))
  const archive = join(project, 'abacus-1.0.0.tgz')
  mkdirSync(join(project, 'abacus'))
  writeFileSync(join(project, 'abacus/package.json'), '{ "name": "abacus", "version": "1.0.0" }')
  writeFileSync(join(project, 'abacus/index.js'), '')
  spawnSync('npm', ['pack', './abacus'], { cwd: project, shell: process.platform === 'win32' })
  writeFileSync(join(project, '.npmrc'), '')
  const installedFile = join(project, 'node_modules/abacus/index.js')

  const script = `import { installMissingPackages } from ${JSON.stringify(pathToFileURL('scripts/prepare.js'))}; installMissingPackages()`
  const start = (projectVersion: string, otherPackages = {}) => {
    const dependencies = { abacus: `file:${archive}`, ...otherPackages }
    const lockedPackages = Object.entries(dependencies).map(([name, source]) => [`node_modules/${name}`, { version: '1.0.0', resolved: source }])
    writeFileSync(join(project, 'package.json'), JSON.stringify({ version: projectVersion, dependencies }))
    writeFileSync(join(project, 'package-lock.json'), JSON.stringify({ lockfileVersion: 3, packages: { '': { version: projectVersion, dependencies }, ...Object.fromEntries(lockedPackages) } }))
    const { status, stdout } = runInFolder(project, '--input-type=module', '--eval', script)
    return { isReady: status === 0 && existsSync(installedFile), hasTriedToInstall: stdout.includes('Installing packages') }
  }
  expect(start('1.0.0')).toEqual({ isReady: true, hasTriedToInstall: true })
  expect(start('1.0.1')).toEqual({ isReady: true, hasTriedToInstall: false })
  expect(start('1.1.0', { beads: 'file:missing.tgz' })).toEqual({ isReady: false, hasTriedToInstall: true })
  expect(start('1.0.1')).toEqual({ isReady: true, hasTriedToInstall: false })

  rmSync(installedFile)
  writeFileSync(join(project, 'node_modules/.installed'), 'hash of another version')
  expect(start('1.0.1')).toEqual({ isReady: true, hasTriedToInstall: true })
})

it.each(['127.0.0.1', '::1'])('notices another program at %s, even if the computer prefers IPv6 addresses for localhost', async (address) => {
  const otherProgram = createServer()
  // On a computer without IPv6, no program can use ::1.
  const canListen = await new Promise(resolve => otherProgram.once('error', () => resolve(false)).listen(0, address, () => resolve(true)))
  if (!canListen)
    return
  const { port } = otherProgram.address() as AddressInfo
  const preferIpv6 = `
    import dns from 'node:dns'
    const originalLookup = dns.lookup
    dns.lookup = (name, options, callback = options) => {
      if (name !== 'localhost')
        return originalLookup(name, options, callback)
      const addresses = [{ address: '::1', family: 6 }, { address: '127.0.0.1', family: 4 }]
      if (dns.getDefaultResultOrder() === 'ipv4first')
        addresses.reverse()
      options.all ? callback(null, addresses) : callback(null, addresses[0].address, addresses[0].family)
    }`
  vi.stubEnv('PORT', `${port}`)
  // In an empty folder, so that the server never really starts.
  const { stderr } = runInFolder(mkdtempSync(join(tmpdir(), 'empty-')), '--import', `data:text/javascript,${encodeURIComponent(preferIpv6)}`, resolve('scripts/start.js'))
  otherProgram.close()
  expect(stderr).toContain(`Port ${port} is already in use`)
})
