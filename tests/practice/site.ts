import type { RequestListener } from 'node:http'
/** Serves the test's own page from the sources, with a drill that answers as it is told, and a training service beside it. */
import type { AddressInfo } from 'node:net'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { getRequestListener } from '@hono/node-server'
import { test as base } from '@playwright/test'
import { createServer } from 'vite'
import { listen } from '../../scripts/serve'
import { createService } from '../../service'

export { expect } from '@playwright/test'

const here = (file: string) => fileURLToPath(new URL(file, import.meta.url))

/** Stands in for every drill. */
const fakeDrills = {
  name: 'fake-drills',
  enforce: 'pre' as const,
  load: (id: string) => id.endsWith('/student/practice/drills.ts')
    ? `import drill from '${here('FakeDrill.vue')}'\nexport const loadDrill = async () => drill`
    : undefined,
}

export async function servePage(port: number, dataFile: string, pages: RequestListener) {
  const service = getRequestListener(createService({ dataFile, testing: true }).fetch)
  return listen(port, (request, response) => (/^\/(?:api|tts)\//.test(request.url!) ? service : pages)(request, response))
}

export function startPages() {
  return createServer({
    cacheDir: '.cache/vite-practice',
    plugins: [fakeDrills],
    optimizeDeps: { entries: ['tests/practice/index.html'] },
    server: { middlewareMode: true, hmr: false, ws: false },
  })
}

export const test = base.extend<{ site: string }, { pages: RequestListener }>({
  // eslint-disable-next-line no-empty-pattern -- the runner reads the names between the braces
  pages: [async ({}, use) => {
    const vite = await startPages()
    await use(vite.middlewares)
    await vite.close()
  }, { scope: 'worker' }],
  site: async ({ pages }, use) => {
    const folder = mkdtempSync(join(tmpdir(), 'practice-'))
    const server = await servePage(0, join(folder, 'service.json'), pages)
    await use(`http://localhost:${(server.address() as AddressInfo).port}`)
    server.closeAllConnections()
    server.close()
    rmSync(folder, { recursive: true, force: true })
  },
  baseURL: ({ site }, use) => use(site),
})
