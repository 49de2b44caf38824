/** Builds the pages that only the tests show, such as every widget in its states. They are part of no edition. */
import { readdirSync, rmSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { join } from 'node:path'
import process from 'node:process'
import { build } from 'vite'

/** Each run has its own, so that two beside each other don't meet. The workers find it in the environment. */
export const pagesFolder = process.env.PAGES_FOLDER ??= `.cache/pages-${process.pid}`

/** The practice engine is tested with a drill that answers as it is told. */
const fakeDrill = {
  name: 'fake-drill',
  enforce: 'pre' as const,
  load: (id: string) => id.endsWith('/student/practice/drills.ts')
    ? `import drill from '/tests/practice/FakeDrill.vue'\nexport const loadDrill = async () => drill`
    : undefined,
}

/** Takes away what killed runs have left. Another run may still go on, also one of somebody else. */
async function clearUp() {
  for (const name of readdirSync('.cache').filter(name => /^pages-\d+$/.test(name))) {
    try {
      // Asks whether it is there, and ends nothing.
      process.kill(Number(name.slice('pages-'.length)), 0)
    }
    catch (error) {
      if ((error as NodeJS.ErrnoException).code === 'ESRCH')
        await rm(join('.cache', name), { recursive: true, force: true }).catch(() => {})
    }
  }
}

export default async function buildPages() {
  const pages = readdirSync('tests', { recursive: true, encoding: 'utf8' }).filter(file => file.endsWith('.html'))
  await build({
    base: '/',
    logLevel: 'error',
    publicDir: false,
    plugins: [fakeDrill],
    build: {
      outDir: pagesFolder,
      emptyOutDir: true,
      rolldownOptions: { input: pages.map(file => join('tests', file)) },
    },
  })
  await clearUp()
  return () => rmSync(pagesFolder, { recursive: true, force: true })
}
