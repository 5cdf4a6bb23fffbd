import { expect, test as base, type BrowserContext, type LaunchOptions } from '@playwright/test';

import { findChromium } from '../../scripts/setup/systemTools.mjs';
import { runService, type Service } from './service';

/** Marks the main journeys, which also run with a service that promises no more than Kavel's own server. */
export const strict = { tag: '@strict' };

/**
 * For a file whose tests need a camera, a microphone or notifications: `test.use(wholeBrowser)`. All others run in a
 * browser that has none of them, and takes half the processor time.
 */
export const wholeBrowser = {
  launchOptions: async (
    { launchOptions }: { launchOptions: LaunchOptions },
    provide: (options: LaunchOptions) => Promise<void>,
  ) => provide({ ...launchOptions, executablePath: findChromium() }),
};

interface Fixtures {
  /** What the page logs as an error, or throws, fails the test; this names what the test brings about itself. */
  expectProblem(text: RegExp): void;
}

interface Settings {
  /** Whether the service promises no more than Kavel's own server. */
  isStrict: boolean;
  service: Service;
}

/** Where a test lets minutes pass in a moment, whatever was on its way then comes too late for the app. */
export const hurriedContexts = new WeakSet<BrowserContext>();
const COMES_TOO_LATE = /ran into its timeout|does not answer|status of 401/;

export const test = base.extend<Fixtures, Settings>({
  isStrict: [false, { option: true, scope: 'worker' }],
  service: [
    async ({ isStrict }, provide) => {
      const service = await runService({ isStrict });
      await provide(service);
      await service.close();
    },
    { scope: 'worker' },
  ],
  baseURL: ({ service }, provide) => provide(service.url),
  // What a test asks the service itself comes in one form, however strict the service is with the app.
  request: async ({ baseURL, playwright }, provide) => {
    const request = await playwright.request.newContext({ baseURL, extraHTTPHeaders: { 'X-Usual-Answers': 'on' } });
    await provide(request);
    await request.dispose();
  },
  // Pages start quicker without one. Whatever uses files on the device, or works without reception, needs it.
  serviceWorkers: ({ baseURL }, provide, { tags }) => provide(baseURL && tags.includes('@device') ? 'allow' : 'block'),
  expectProblem: [
    async ({ context, isStrict }, provide) => {
      const problems = collectProblems(context);
      // The app asks for a single post or run first, which only this service has, and takes it from the list; and for all
      // that was trained on a day. And it asks for a coach's whole schedule once it can't have a part.
      const expected = isStrict
        ? [/404 .*\/api\/(running\/(posts|runs)|workout-sessions)\//, /400 .*\/api\/coaching\/sessions\/\?(from|to)=/]
        : [];
      await provide((text) => void expected.push(text));
      if (hurriedContexts.has(context)) expected.push(COMES_TOO_LATE);
      expect(problems.filter((problem) => !expected.some((text) => text.test(problem)))).toEqual([]);
    },
    { auto: true },
  ],
});

/** Of all pages of the test, also those that open later. */
function collectProblems(context: BrowserContext): string[] {
  const problems: string[] = [];
  context.on('weberror', (error) => problems.push(String(error.error())));
  context.on('console', (message) => {
    const [firstLine] = message.text().split('\n');
    if (message.type() === 'error') problems.push(`${firstLine} ${message.location().url}`);
  });
  return problems;
}

export { expect };
