import process from 'node:process'
import { defineConfig } from '@playwright/test'
import './scripts/schoolTime'

export default defineConfig({
  testDir: 'tests',
  globalSetup: './tests/pages.ts',
  // Long enough for a busy machine: a test goes on as soon as it finds what it waits for.
  timeout: 300_000,
  expect: { timeout: 60_000 },
  fullyParallel: true,
  workers: '100%',
  reporter: 'list',
  use: {
    // A phone in landscape, as most children hold theirs.
    viewport: { width: 1170, height: 540 },
    launchOptions: {
      executablePath: process.env.CHROMIUM || undefined,
      args: ['--autoplay-policy=no-user-gesture-required', '--disable-background-networking'],
    },
  },
})
