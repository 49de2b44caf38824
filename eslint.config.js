import antfu from '@antfu/eslint-config'
import compat from 'eslint-plugin-compat'

/** Imports go one way: a room may use what stands after it in this list, never what stands before it. */
const rooms = ['views', 'components', 'composables', 'store', 'api', 'forms', 'utils', 'config']
/** What computes knows no screen and no control kit. */
const screenOnly = ['vue', 'vue-router', 'pinia', 'element-plus', 'element-plus/*', 'vant', 'vant/*', '@/**/*.vue']

function imports(files, patterns) {
  return { files, rules: { 'no-restricted-imports': ['error', { patterns }] } }
}

/** Kinds of pictures that no stage shows. The renderer has to be taught each before it can draw it. */
const undrawn = { group: ['pixi.js'], importNamePattern: '^(TilingSprite|NineSlice|Particle|BitmapText|HTMLText|DOMContainer|SmoothGraphics)', message: 'The renderer must learn to draw it first: see composables/useStage.ts.' }

const oneWay = rooms.map((room, at) => imports([`src/${room}/**`], [
  ...rooms.slice(0, at).map(upper => ({ group: [`@/${upper}/**`, `@/${upper}`, `../**/${upper}/**`], message: `src/${room} may not import from src/${upper}.` })),
  undrawn,
  ...(['forms', 'utils', 'config'].includes(room) ? [{ group: screenOnly, message: 'This room computes; it knows no screen.' }] : []),
]))

export default antfu(
  {
    vue: true,
    typescript: true,
    // It rewrites into functions that cheap tablets lack, and turns lists of random values into one value repeated.
    e18e: false,
    ignores: ['public', 'dist', '.cache', '.data', '**/*.md'],
  },
  ...oneWay,
  // The one door to the control kits' messages.
  { files: ['src/utils/notice/**'], rules: { 'no-restricted-imports': 'off' } },
  {
    rules: {
      'no-console': ['error', { allow: ['warn', 'error'] }],
      'antfu/no-top-level-await': 'off',
      'node/prefer-global/process': 'off',
    },
  },
  // What an engine of package.json's "browserslist" lacks. Functions of the language are up to `lib` in tsconfig.json.
  {
    files: ['src/**'],
    ignores: ['**/*.test.ts', 'src/testing/**'],
    plugins: { compat },
    // Whoever uses these asks first whether they are there.
    settings: { polyfills: ['navigator.locks', 'requestIdleCallback'] },
    rules: {
      'compat/compat': 'error',
      'no-restricted-properties': ['error', ...['timeout', 'any'].map(property => ({ object: 'AbortSignal', property, message: 'Older engines lack it: a lifetime has a signal, see utils/lifetime.ts.' }))],
    },
  },
  {
    files: ['src/**'],
    ignores: ['src/utils/clock.ts', '**/*.test.ts'],
    rules: {
      'no-restricted-globals': ['error', { name: 'setTimeout', message: 'Waiting belongs to a lifetime: see utils/lifetime.ts.' }, { name: 'setInterval', message: 'Waiting belongs to a lifetime: see utils/lifetime.ts.' }, { name: 'localStorage', message: 'It may be full or forbidden: see utils/storage.ts.' }],
    },
  },
  { files: ['scripts/**', 'art/**', 'service/**'], rules: { 'no-console': 'off' } },
)
