import { expect, test as base, type BrowserContext } from '@playwright/test';

import { runService, type Service } from './service';

interface Fixtures {
  /** What the page logs as an error, or throws, fails the test; this names what the test brings about itself. */
  expectProblem(text: RegExp): void;
}

interface Settings {
  service: Service;
}

export const test = base.extend<Fixtures, Settings>({
  service: [
    // eslint-disable-next-line no-empty-pattern -- Playwright insists on one.
    async ({}, provide) => {
      const service = await runService();
      await provide(service);
      await service.close();
    },
    { scope: 'worker' },
  ],
  baseURL: ({ service }, provide) => provide(service.url),
  // Pages start quicker without one. Whatever uses files on the device, or works without reception, needs it.
  serviceWorkers: ({ baseURL }, provide, { tags }) => provide(baseURL && tags.includes('@device') ? 'allow' : 'block'),
  expectProblem: [
    async ({ context }, provide) => {
      const problems = collectProblems(context);
      const expected: RegExp[] = [];
      await provide((text) => void expected.push(text));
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
