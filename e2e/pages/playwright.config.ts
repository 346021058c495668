import { defineConfig } from '@playwright/test'
import roads from '../../playwright.config'

/** Looks at everything, and ends with what was found instead of a failure. */
export default defineConfig({
  ...roads,
  testDir: '.',
  testMatch: 'looks.ts',
  outputDir: '../../.build/looks',
  retries: 0,
  maxFailures: 0,
  timeout: 30 * 60_000,
  reporter: 'list',
})
