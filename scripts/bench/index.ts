/** Runs all benchmarks. Prints each result next to its limit, or next to the result of an almost empty page. */
import type { AddressInfo } from 'node:net'
import process from 'node:process'
import { chromium } from '@playwright/test'
import buildPages from '../../tests/pages'
import { siteFor } from '../../tests/site'
import { buildEditions, makeArt } from '../build'
import { listen } from '../serve'
import { benchAbacus } from './abacus'
import { benchArithmetic } from './arithmetic'
import { benchFlash } from './flash'
import { benchFormulas } from './formulas'
import { benchGames } from './games'
import { benchPages } from './page'
import { benchQuestions } from './questions'

console.log('Processor time for generating 100 questions. The first run is usually the slowest, because its code is still being compiled.')
for (const { name, median, slowest } of [...benchFormulas(), ...benchArithmetic(), ...benchQuestions()])
  console.log(`${name}: ${median.toFixed(1)} ms (limit 50 ms), slowest run ${slowest.toFixed(1)} ms`)

await makeArt()
await buildEditions()
const removePages = await buildPages()
const server = await listen(0, siteFor('.cache/bench/service.json'))
const site = `http://localhost:${(server.address() as AddressInfo).port}`
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM || undefined })
await benchPages(browser, site)
await benchFlash(browser, site)
await benchAbacus(browser, site)
await benchGames(browser, site)
await browser.close()
removePages()
process.exit()
