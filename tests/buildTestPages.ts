/** Builds the HTML pages that only the browser tests open, such as a page with all widgets. */
import { readdirSync, rmSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { join } from 'node:path'
import process from 'node:process'
import { build } from 'vite'

/**
 * Folder of the built test pages. Each test run has its own folder, so that several runs can be active at once. The
 * worker processes of Playwright read the folder name from the environment variable.
 */
export const testPagesFolder = process.env.PAGES_FOLDER ??= `.cache/pages-${process.pid}`

/**
 * Vite plugin for the practice tests: `usePractice` loads a fake drill instead of the real drills. The buttons of the
 * fake drill give a right or a wrong answer.
 */
const fakeDrill = {
  name: 'fake-drill',
  enforce: 'pre' as const,
  load: (id: string) => id.endsWith('/student/practice/drillComponents.ts')
    ? `import drill from '/tests/practice/FakeDrill.vue'\nexport const loadDrillComponent = async () => drill`
    : undefined,
}

/** Deletes the folders of test runs that were killed. Keeps those of active test runs, also of other users. */
async function deleteOldPageFolders() {
  for (const name of readdirSync('.cache').filter(name => /^pages-\d+$/.test(name))) {
    try {
      // Signal 0 doesn't end the process. It only checks whether the process exists.
      process.kill(Number(name.slice('pages-'.length)), 0)
    }
    catch (error) {
      // ESRCH: the process doesn't exist. If it belongs to another user, the error is EPERM.
      if ((error as NodeJS.ErrnoException).code === 'ESRCH')
        await rm(join('.cache', name), { recursive: true, force: true }).catch(() => {})
    }
  }
}

/** Playwright calls this function before all tests, and the returned function after all tests. */
export default async function buildTestPages(): Promise<() => void> {
  const pages = readdirSync('tests', { recursive: true, encoding: 'utf8' }).filter(file => file.endsWith('.html'))
  await build({
    base: '/',
    logLevel: 'error',
    publicDir: false,
    plugins: [fakeDrill],
    build: {
      outDir: testPagesFolder,
      emptyOutDir: true,
      rolldownOptions: { input: pages.map(file => join('tests', file)) },
    },
  })
  await deleteOldPageFolders()
  return () => rmSync(testPagesFolder, { recursive: true, force: true })
}
