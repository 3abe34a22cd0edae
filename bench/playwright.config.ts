/*
 * Runs the benchmarks with the journeys' settings, one at a time so none slows another.
 */
import { defineConfig } from '@playwright/test'
import journeys from '../playwright.config'

export default defineConfig({
  ...journeys,
  testDir: '.',
  testMatch: '*.bench.ts',
  globalSetup: '../tests/support/globalSetup.ts',
  outputDir: '../dist/bench-results',
  workers: 1,
  retries: 0,
  timeout: 300_000,
})
