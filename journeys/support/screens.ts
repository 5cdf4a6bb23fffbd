import { expect, type Locator, type Page } from '@playwright/test';

/** Screens that were left stay in the page, covered by the one that shows. Finds only what a person can see. */
export function shown(locator: Locator): Locator {
  const uncovered = locator.page().locator(':not([aria-hidden="true"] *)');
  return locator.filter({ visible: true }).and(uncovered);
}

/** From then on every screen opens without reception. */
export const waitUntilKept = (page: Page): Promise<void> =>
  expect.poll(() => page.evaluate(() => caches.has('current-build'))).toBe(true);
