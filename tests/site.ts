/** Every test gets both editions and a training service of its own, with new demonstration data. */
import type { AddressInfo } from 'node:net'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { test as base } from '@playwright/test'
import { fromBuilds, listen } from '../scripts/serve'
import { createService } from '../service'

export { expect } from '@playwright/test'

export const test = base.extend<{ site: string }>({
  // eslint-disable-next-line no-empty-pattern -- the runner reads the names between the braces
  site: async ({}, use) => {
    const folder = mkdtempSync(join(tmpdir(), 'site-'))
    const service = createService({ dataFile: join(folder, 'service.json'), testing: true })
    const server = await listen(0, fromBuilds(service))
    await use(`http://localhost:${(server.address() as AddressInfo).port}`)
    server.closeAllConnections()
    server.close()
    rmSync(folder, { recursive: true, force: true })
  },
  baseURL: ({ site }, use) => use(site),
})
