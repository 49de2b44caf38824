/** With `@vitest-environment client` a unit test imports components as a browser gets them. `page.ts` draws them. */
import type { Environment } from 'vitest/runtime'

export default {
  name: 'client',
  viteEnvironment: 'client',
  setup: () => ({ teardown() {} }),
} satisfies Environment
