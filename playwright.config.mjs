import { defineConfig } from '@playwright/test';

import { findChromium } from './scripts/setup/systemTools.mjs';

export default defineConfig({
  testDir: 'journeys',
  outputDir: 'build/journeys',
  fullyParallel: true,
  // What a quiet machine passes, a busy one must not fail.
  timeout: 120_000,
  expect: { timeout: 30_000 },
  forbidOnly: Boolean(process.env.CI),
  projects: [
    { name: 'app' },
    // The main ones again, with a service that promises no more than Kavel's own server.
    { name: 'strict', grep: /@strict/, use: { isStrict: true } },
  ],
  use: {
    viewport: { width: 412, height: 892 },
    hasTouch: true,
    actionTimeout: 30_000,
    trace: 'retain-on-failure',
    // The same for all tests: other options would need a browser and a service of their own.
    launchOptions: { executablePath: findChromium(), args: ['--use-fake-device-for-media-stream=fps=10'] },
  },
});
