/** Runs all benchmarks. Prints each result next to its limit, or next to the result of an almost empty page. */
import type { AddressInfo } from 'node:net'
import { resolve } from 'node:path'
import process from 'node:process'
import { pathToFileURL } from 'node:url'
import { chromium } from '@playwright/test'
import { build } from 'vite'
import buildTestPages from '../../tests/buildTestPages'
import { createTestSite } from '../../tests/testSite'
import { buildStudentAndTeacherEditions, createPicturesAndSounds } from '../build'
import { startHttpServer } from '../serve'
import { printAbacusBenchmark } from './abacus'
import { printFlashedNumberBenchmark } from './flash'
import { printGameBenchmark } from './games'
import { printServiceBenchmark } from './service'
import { printSignInBenchmark } from './signIn'
import { printSpeechBenchmark } from './speech'

// Bundle the question generators as for the browser, because tsx makes every inner function slower.
const bundleFolder = '.cache/bench/generators'
await build({ logLevel: 'error', publicDir: false, build: { ssr: 'scripts/bench/generationTimes.ts', outDir: bundleFolder } })
const { measureGenerationTimes }: typeof import('./generationTimes') = await import(pathToFileURL(resolve(bundleFolder, 'generationTimes.js')).href)

console.log('Processor time for generating 100 questions. The first run is usually the slowest, because its code is still being compiled.')
for (const { name, median, slowest } of measureGenerationTimes())
  console.log(`${name}: ${median.toFixed(1)} ms (limit 50 ms), slowest run ${slowest.toFixed(1)} ms`)

printServiceBenchmark()
await printSpeechBenchmark()

await createPicturesAndSounds()
await buildStudentAndTeacherEditions()
const removePages = await buildTestPages()
const server = await startHttpServer(0, createTestSite('.cache/bench/service.sqlite'), 'localhost')
const site = `http://localhost:${(server.address() as AddressInfo).port}`
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM || undefined })
await printSignInBenchmark(browser, site)
await printFlashedNumberBenchmark(browser, site)
await printAbacusBenchmark(browser, site)
await printGameBenchmark(browser, site)
await browser.close()
removePages()
process.exit()
