import { defineConfig } from '@playwright/test'
import { launchOptions, phone } from './tests/support/browser'

// The sandbox runs in the journeys' process, and the browser beside it must count the same days.
process.env.TZ = phone.timezoneId

export default defineConfig({
  testDir: 'tests',
  testMatch: '*.test.ts',
  globalSetup: './tests/support/globalSetup.ts',
  outputDir: 'dist/test-results',
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  // The same everywhere. A journey that passes only the second time is listed as flaky at the end: mend it.
  retries: 1,
  workers: process.env.WORKERS ? Number(process.env.WORKERS) : '75%',
  timeout: 90_000,
  expect: { timeout: 15_000 },
  reporter: 'dot',
  use: { ...phone, launchOptions, actionTimeout: 15_000, screenshot: 'only-on-failure' },
})
