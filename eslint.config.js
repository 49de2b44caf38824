import antfu from '@antfu/eslint-config'
import compat from 'eslint-plugin-compat'

/** Folders of `src/`. A folder must not import from folders that are further left in this list. */
const layers = ['views', 'components', 'composables', 'store', 'api', 'forms', 'utils', 'config']
/** UI modules. Folders that only compute (forms, utils, config) must not import them. */
const uiModules = ['vue', 'vue-router', 'pinia', 'element-plus', 'element-plus/*', 'vant', 'vant/*', '@/**/*.vue']

function forbidImports(files, patterns) {
  return { files, rules: { 'no-restricted-imports': ['error', { patterns }] } }
}

/** PixiJS classes that our renderer can't draw, because `canvasStage.ts` doesn't import their modules. */
const unsupportedPixiClasses = { group: ['pixi.js'], importNamePattern: '^(TilingSprite|NineSlice|Particle|BitmapText|HTMLText|DOMContainer|SmoothGraphics)', message: 'Import its PixiJS module in composables/canvasStage.ts first. Otherwise the renderer can\'t draw it.' }

const importDirectionRules = layers.map((layer, index) => forbidImports([`src/${layer}/**`], [
  ...layers.slice(0, index).map(higherLayer => ({ group: [`@/${higherLayer}/**`, `@/${higherLayer}`, `../**/${higherLayer}/**`], message: `src/${layer} may not import from src/${higherLayer}.` })),
  unsupportedPixiClasses,
  ...(['forms', 'utils', 'config'].includes(layer) ? [{ group: uiModules, message: 'This folder only computes, so it must not import UI modules.' }] : []),
]))

export default antfu(
  {
    vue: true,
    typescript: true,
    // Off, because its automatic fixes use functions that old browsers lack. They also replace code that creates a list
    // of random values with code that repeats a single random value.
    e18e: false,
    ignores: ['public', 'dist', '.cache', '.data', '**/*.md'],
  },
  ...importDirectionRules,
  // This folder shows the messages and dialogs of the UI libraries, so it may import UI modules.
  { files: ['src/utils/notice/**'], rules: { 'no-restricted-imports': 'off' } },
  {
    rules: {
      'no-console': ['error', { allow: ['warn', 'error'] }],
      'antfu/no-top-level-await': 'off',
      'node/prefer-global/process': 'off',
    },
  },
  // Forbids browser APIs that are missing in the oldest supported browsers ("browserslist" in package.json). For
  // functions of the JavaScript language, `lib` in tsconfig.json does the same.
  {
    files: ['src/**'],
    ignores: ['**/*.test.ts', 'src/testing/**'],
    plugins: { compat },
    // These APIs are allowed, because our code checks whether they exist before it uses them.
    settings: { polyfills: ['navigator.locks', 'requestIdleCallback'] },
    rules: {
      'compat/compat': 'error',
      'no-restricted-properties': ['error', ...['timeout', 'any'].map(property => ({ object: 'AbortSignal', property, message: 'Older browsers lack it. Use the signal of a lifetime, see utils/lifetime.ts.' }))],
    },
  },
  {
    files: ['src/**'],
    ignores: ['src/utils/clock.ts', '**/*.test.ts'],
    rules: {
      'no-restricted-globals': ['error', { name: 'setTimeout', message: 'Use the timers of a lifetime, see utils/lifetime.ts.' }, { name: 'setInterval', message: 'Use the timers of a lifetime, see utils/lifetime.ts.' }, { name: 'localStorage', message: 'The storage may be full or blocked. Use utils/storage.ts.' }],
    },
  },
  { files: ['scripts/**', 'art/**', 'service/**'], rules: { 'no-console': 'off' } },
)
