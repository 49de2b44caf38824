import type { Plugin } from 'vite'
import type { EditionId } from './src/config/editions.ts'
import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { loadEnv } from 'vite'
import { configDefaults, defineConfig } from 'vitest/config'
import { designPixels } from './scripts/postcss-dp.ts'
import { olderEngines } from './scripts/postcss-engines.ts'
import { editions } from './src/config/editions.ts'
import { studentCalls } from './src/config/service/studentCalls.ts'

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))
const { version, browserslist } = JSON.parse(readFileSync(here('package.json'), 'utf8'))

/** The first visit begins with the privacy policy: its text is fetched beside the program, not after it. Whoever is signed in pays 1 kB for that. */
function earlyPolicy(serviceRoot = ''): Plugin {
  const href = `${serviceRoot}/api${studentCalls.getPrivacy.path}`
  return {
    name: 'early-policy',
    transformIndexHtml: () => [{ tag: 'link', attrs: { rel: 'preload', as: 'fetch', crossorigin: 'use-credentials', href }, injectTo: 'head' }],
  }
}

/** Vite's own helper around each `import()` asks once for every file. Ours takes its place. */
const lateFiles: Plugin = {
  name: 'late-files',
  enforce: 'pre',
  load: id => id === '\0vite/preload-helper.js' ? `export { load as __vitePreload } from '@/utils/lateFiles.ts'` : undefined,
}

/** An edition is a mode: `vite build --mode teacher`. The student edition is made where none is named. */
export default defineConfig(({ mode }) => {
  const settings = loadEnv(mode, here('.'))
  const edition = mode in editions ? mode as EditionId : 'student'
  if (!settings.VITE_ACCOUNT_KEY)
    throw new Error('VITE_ACCOUNT_KEY is not set. It is the pass phrase of the remembered accounts; `npm start` writes one into .env.local.')

  return {
    // Relative, so that a build also runs from a folder inside a phone shell.
    base: './',
    // Pictures are files beside the page, named by their path there.
    plugins: [lateFiles, !editions[edition].desktop && earlyPolicy(settings.VITE_SERVICE_ROOT), vue({ template: { transformAssetUrls: { tags: {} } } })],
    resolve: {
      alias: {
        '@screens': here(`src/views/${edition}`),
        '@': here('src'),
      },
    },
    define: Object.fromEntries(Object.entries({
      VITE_EDITION: edition,
      VITE_VERSION: version,
      VITE_TITLE: editions[edition].name + version,
    }).map(([name, value]) => [`import.meta.env.${name}`, JSON.stringify(value)])),
    css: { postcss: { plugins: [designPixels, olderEngines] } },
    build: {
      target: browserslist.map((engine: string) => engine.replace(' ', '')),
      outDir: `dist/${edition}`,
      emptyOutDir: true,
      modulePreload: {
        // It is for pages of several scripts, and would make one more of them.
        polyfill: false,
        // A script that needs no other is left out otherwise.
        resolveDependencies: (file, others) => [...new Set([file, ...others])],
      },
      rolldownOptions: {
        // The desktop shell puts an object of that name on the page; a library that takes it for Node's breaks.
        transform: { define: { global: 'globalThis' } },
        // A slow line takes long to answer and not long to deliver: what the first screen needs comes as one file.
        output: { codeSplitting: { groups: [{ name: 'start', test: /\/src\/main\.ts$/ }] } },
      },
    },
    test: {
      // What stands there needs a browser.
      exclude: [...configDefaults.exclude, 'tests/**'],
      // Ends what hangs; on a busy machine sound work takes its time.
      testTimeout: 300_000,
      alias: { 'vitest-environment-client': here('src/testing/client.ts') },
      isolate: false,
      setupFiles: 'scripts/unitTests.ts',
      globalSetup: 'scripts/unitTestFiles.ts',
    },
  }
})
