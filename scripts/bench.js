/** Prints what the project promises to be fast at, each figure beside what it is compared with. */
import process from 'node:process'
import { findChromium } from './chromium.js'
import { needFolder, needNode, needPackages, needSettings } from './prepare.js'

needNode()
needFolder('start')
needPackages()
needSettings()
process.env.CHROMIUM = findChromium()
const { register } = await import('tsx/esm/api')
register()
await import('./bench/index.ts')
