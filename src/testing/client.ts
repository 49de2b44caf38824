/**
 * Test environment for unit tests that render Vue components. A test file selects it with `@vitest-environment client`.
 * Components are then compiled for the browser instead of the server.
 */
import type { Environment } from 'vitest/runtime'

export default {
  name: 'client',
  viteEnvironment: 'client',
  setup: () => ({ teardown() {} }),
} satisfies Environment
