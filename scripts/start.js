/**
 * Starts the application, even from a fresh clone: installs the packages, creates pictures and sounds, builds both
 * editions, and serves them together with the local training service. Skips everything that is up to date.
 *
 *   --dev     serves the source files with hot reload, without a build
 *   --fresh   replaces the stored data with new demonstration data
 */
import { setDefaultResultOrder } from 'node:dns'
import process from 'node:process'
import { checkNodeVersion, checkPort, checkProjectFolderNames, createMissingAccountKey, installMissingPackages } from './prepare.js'

const dev = process.argv.includes('--dev')

// For `localhost`, listen on 127.0.0.1. On many computers, Node would otherwise choose ::1, but the proxy server of a
// school usually connects to 127.0.0.1.
setDefaultResultOrder('ipv4first')

try {
  checkNodeVersion()
  checkProjectFolderNames(dev ? 'dev' : 'start')
  const host = process.env.LISTEN?.trim() || 'localhost'
  const port = await checkPort(process.env.PORT, host)
  installMissingPackages()
  createMissingAccountKey()
  const { register } = await import('tsx/esm/api')
  register()
  const { startServer } = await import('./serve.ts')
  await startServer({ port, host, dev, fresh: process.argv.includes('--fresh') })
}
catch (error) {
  console.error(`\n${error instanceof Error ? error.message : error}`)
  process.exit(1)
}
