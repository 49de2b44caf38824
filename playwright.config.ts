import process from 'node:process'
import { defineConfig } from '@playwright/test'
// @ts-expect-error -- This script has no types, because it also runs before the packages are installed.
import { findChromium } from './scripts/chromium.js'
import './scripts/schoolTimeZone'

// The worker processes of Playwright read the path from this environment variable.
process.env.CHROMIUM ??= findChromium()

export default defineConfig({
  testDir: 'tests',
  globalSetup: './tests/buildTestPages.ts',
  // Long timeouts, because the machine may be busy. They don't slow down a test that passes.
  timeout: 300_000,
  expect: { timeout: 60_000 },
  fullyParallel: true,
  workers: '100%',
  reporter: 'list',
  use: {
    // Otherwise a click on a covered button would wait until the whole test times out.
    actionTimeout: 120_000,
    // A phone in landscape orientation, because most children hold it this way.
    viewport: { width: 1170, height: 540 },
    launchOptions: {
      // Without a path, Playwright uses its own browser.
      executablePath: process.env.CHROMIUM || undefined,
      args: ['--autoplay-policy=no-user-gesture-required', '--disable-background-networking'],
    },
  },
})
