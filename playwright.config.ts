import { defineConfig } from '@playwright/test'
import { findChromium } from './scripts/setup.js'

export default defineConfig({
  testDir: 'journeys',
  testMatch: '**/*.journey.ts',
  fullyParallel: true,
  forbidOnly: !!process.env.CI,
  // A journey waits more than it works.
  workers: '100%',
  // A journey that only holds at a later try is named "flaky" in the list.
  retries: process.env.CI ? 2 : 0,
  // A journey that passes never waits for these, so they leave room for a machine that has much else to do.
  timeout: 10 * 60_000,
  expect: { timeout: 60_000 },
  reporter: 'list',
  use: {
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    timezoneId: 'Australia/Brisbane',
    locale: 'en-AU',
    // A page that is left is gone at once, so that a journey finds each button once.
    contextOptions: { reducedMotion: 'reduce' },
    actionTimeout: 60_000,
    // Recording slows all of them down: `--last-failed --trace on` records what failed.
    trace: 'on-first-retry',
    launchOptions: {
      executablePath: findChromium(),
      args: [
        '--disable-background-networking',
        '--disable-component-update',
        '--disable-sync',
        '--disable-quic',
      ],
    },
  },
})
