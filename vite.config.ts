import type { Plugin } from 'vite'
import type { EditionId } from './src/config/editions.ts'
import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { loadEnv } from 'vite'
import { configDefaults, defineConfig } from 'vitest/config'
import { EnvironmentSequencer } from './scripts/environmentSequencer.ts'
import { designPixelPlugin } from './scripts/postcss-dp.ts'
import { oldBrowserPlugin } from './scripts/postcss-engines.ts'
import { editions } from './src/config/editions.ts'
import { studentCalls } from './src/config/service/studentCalls.ts'

const getAbsolutePath = (path: string) => fileURLToPath(new URL(path, import.meta.url))
const { version, browserslist } = JSON.parse(readFileSync(getAbsolutePath('package.json'), 'utf8'))

/** Removes a slash at the end of an address, because all paths that are appended to it begin with a slash. */
const removeLastSlash = (address = '') => address.replace(/\/$/, '')

/**
 * Adds a preload link for the text of the privacy policy, because each first visit begins with it. The browser then
 * loads the text at the same time as the scripts. For users who have signed in before, this costs 1 kB.
 *
 * Not used if the service has its own address, as in a phone app. The app may start without a connection, and Safari
 * would never repeat the failed request.
 */
const preloadPrivacyPolicy: Plugin = {
  name: 'early-policy',
  transformIndexHtml: () => [{ tag: 'link', attrs: { rel: 'preload', as: 'fetch', crossorigin: 'use-credentials', href: `/api${studentCalls.getPrivacy.path}` }, injectTo: 'head' }],
}

/**
 * Replaces Vite's loader for `import()` with our own loader, because Vite doesn't retry a file that fails to load. The
 * build calls `__vitePreloadThunk` instead of `__vitePreload` where `import()` is followed by `.then(useModule)`.
 */
const importWithRetries: Plugin = {
  name: 'late-files',
  enforce: 'pre',
  load: id => id === '\0vite/preload-helper.js'
    ? `import { importWithRetries } from '@/utils/moduleLoader.ts'
       export { importWithRetries as __vitePreload }
       export const __vitePreloadThunk = (...args) => importWithRetries(...args).then(useModule => useModule?.())`
    : undefined,
}

/** The mode selects the edition, for example `vite build --mode teacher`. The default is the student edition. */
export default defineConfig(({ mode }) => {
  const settings = loadEnv(mode, getAbsolutePath('.'))
  const serviceRoot = removeLastSlash(settings.VITE_SERVICE_ROOT)
  const edition = mode in editions ? mode as EditionId : 'student'
  if (!settings.VITE_ACCOUNT_KEY)
    throw new Error('VITE_ACCOUNT_KEY is not set. This key encrypts the remembered accounts. `npm start` writes a random key into .env.local.')

  return {
    // Relative addresses, so that the pages also work from a local folder inside a native phone app.
    base: './',
    // `transformAssetUrls` is off: templates contain the final paths of the pictures, so Vite mustn't change them.
    plugins: [importWithRetries, !editions[edition].isDesktop && !serviceRoot && preloadPrivacyPolicy, vue({ template: { transformAssetUrls: { tags: {} } } })],
    resolve: {
      alias: {
        '@screens': getAbsolutePath(`src/views/${edition}`),
        '@': getAbsolutePath('src'),
        // For small pictures in style sheets: `url('@pictures/edit.png?inline')`. They become a part of the style sheet,
        // because browsers don't retry a background that failed to load.
        '@pictures': getAbsolutePath('public/pixi'),
      },
    },
    define: Object.fromEntries(Object.entries({
      VITE_EDITION: edition,
      VITE_VERSION: version,
      VITE_TITLE: editions[edition].name + version,
      VITE_SERVICE_ROOT: serviceRoot,
      VITE_DESKTOP_BASE: removeLastSlash(settings.VITE_DESKTOP_BASE),
    }).map(([name, value]) => [`import.meta.env.${name}`, JSON.stringify(value)])),
    css: { postcss: { plugins: [designPixelPlugin, oldBrowserPlugin] } },
    build: {
      target: browserslist.map((engine: string) => engine.replace(' ', '')),
      outDir: `dist/${edition}`,
      emptyOutDir: true,
      modulePreload: {
        // Off, because the polyfill would be one more script to load.
        polyfill: false,
        // Include the script itself in the list. Otherwise our loader wouldn't retry a script without dependencies.
        resolveDependencies: (file, others) => [...new Set([file, ...others])],
      },
      rolldownOptions: {
        // The desktop app around the pages defines an object named `global`. Libraries would mistake it for Node's.
        transform: { define: { global: 'globalThis' } },
        // Put everything that the first screen needs into one file, because each request is slow on a slow network.
        output: { codeSplitting: { groups: [{ name: 'start', test: /\/src\/main\.ts$/ }] } },
      },
    },
    test: {
      // These tests need a browser. Playwright runs them.
      exclude: [...configDefaults.exclude, 'tests/**'],
      // Long, because tests that create sounds are slow on a busy machine. It only stops tests that never end.
      testTimeout: 300_000,
      isolate: false,
      // Each test must also pass alone, so the order of the tests in a file is random, and mocks don't outlive a test.
      sequence: { shuffle: { tests: true }, sequencer: EnvironmentSequencer },
      clearMocks: true,
      restoreMocks: true,
      setupFiles: 'scripts/unitTestSetup.ts',
      globalSetup: 'scripts/unitTestFolder.ts',
    },
  }
})
