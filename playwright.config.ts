import process from 'node:process'
import { defineConfig } from '@playwright/test'

export default defineConfig({
  testDir: 'tests',
  globalSetup: './tests/pages.ts',
  timeout: 60_000,
  fullyParallel: true,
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
