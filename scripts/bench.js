/** Measures the performance of the application, and prints each result next to its limit. Run by `npm run bench`. */
import process from 'node:process'
import { findChromium } from './chromium.js'
import { checkNodeVersion, checkProjectFolderNames, createMissingAccountKey, installMissingPackages } from './prepare.js'

checkNodeVersion()
checkProjectFolderNames('start')
installMissingPackages()
createMissingAccountKey()
process.env.CHROMIUM = findChromium()
const { register } = await import('tsx/esm/api')
register()
await import('./bench/index.ts')
