import process from 'node:process'
import { defineConfig } from '@playwright/test'

const port = 4390

export default defineConfig({
  testDir: 'tests',
  timeout: 60_000,
  workers: process.env.CI ? 4 : undefined,
  reporter: 'list',
  use: {
    baseURL: `http://localhost:${port}`,
    // A phone in landscape, as most children hold theirs.
    viewport: { width: 1170, height: 540 },
    launchOptions: {
      executablePath: process.env.CHROMIUM || undefined,
      args: ['--autoplay-policy=no-user-gesture-required', '--disable-background-networking'],
    },
  },
  webServer: {
    command: 'node scripts/start.js --testing',
    env: { PORT: String(port) },
    url: `http://localhost:${port}/student/`,
    timeout: 180_000,
  },
})
