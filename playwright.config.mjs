import { defineConfig } from '@playwright/test';

import { findHeadlessShell } from './scripts/setup/systemTools.mjs';

export default defineConfig({
  testDir: 'journeys',
  outputDir: 'build/journeys',
  fullyParallel: true,
  // What a quiet machine passes, a busy one must not fail.
  timeout: 300_000,
  expect: { timeout: 60_000 },
  forbidOnly: Boolean(process.env.CI),
  // To record each test takes a sixth of the time. So a failed one is repeated for its record, and stays failed.
  retries: 1,
  failOnFlakyTests: true,
  projects: [
    { name: 'app' },
    // The main ones again, with a service that promises no more than Kavel's own server.
    { name: 'strict', grep: /@strict/, use: { isStrict: true } },
  ],
  use: {
    viewport: { width: 412, height: 892 },
    hasTouch: true,
    actionTimeout: 60_000,
    trace: 'on-first-retry',
    // The same for all tests: other options need a browser and a service of their own, see `wholeBrowser`.
    launchOptions: {
      executablePath: findHeadlessShell(),
      // Several tests share the processor: helping threads for each page's scripts take more of it than they save.
      args: ['--use-fake-device-for-media-stream=fps=10', '--js-flags=--single-threaded'],
    },
  },
});
