import type { Locator } from '@playwright/test';

/** Screens that were left stay in the page, covered by the one that shows. Finds only what a person can see. */
export function shown(locator: Locator): Locator {
  const uncovered = locator.page().locator(':not([aria-hidden="true"] *)');
  return locator.filter({ visible: true }).and(uncovered);
}
