import type { Page } from '@playwright/test';
import axe from 'axe-core';

import { addresses, findAddress } from './support/addresses';
import { openSession, signIn } from './support/people';
import { openWithin, watch } from './support/screens';
import { expect, test } from './support/test';

/** So many screens at a time, so that one is judged while others wait for the service. */
const PAGES = 3;
/** Without a recorded clip they lead back. */
const LEAD_BACK = /^\/camera\/(preview|title|trim)$/;
const RULES: axe.RunOptions = {
  runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'],
  // It takes icons for text.
  rules: { 'label-content-name-mismatch': { enabled: false } },
  resultTypes: ['violations'],
  preload: false,
};

async function findFaults(page: Page, address: string): Promise<string[]> {
  const { violations } = await page.evaluate(
    (rules) => (window as unknown as { axe: typeof axe }).axe.run(rules),
    RULES,
  );
  return violations.flatMap(({ id, help, nodes }) =>
    nodes.map(({ html, failureSummary }) => `${address}: ${help} (${id})\n  ${html}\n  ${failureSummary}\n`),
  );
}

// It would draw each screen several times more.
test.use({ trace: 'off' });

test('every screen can be used by keyboard, by ear and with weak eyes', async ({ page, context, expectProblem }) => {
  // There are many, and a busy machine takes its time with each.
  test.setTimeout(600_000);
  // There is no device that asks to be linked.
  expectProblem(/404 .*\/device-links\//);
  // Films would only be decoded.
  await context.addInitScript(() => (HTMLMediaElement.prototype.load = HTMLMediaElement.prototype.pause));
  const session = await openSession(page, 'ana');
  await signIn(page, session);
  const read = async (path: string) => {
    const answer = await page.request.get(path, { headers: { Authorization: `Bearer ${session.access}` } });
    return answer.json();
  };

  const left = addresses.filter((address) => !LEAD_BACK.test(address));
  const faults: string[] = [];
  const start = async (own: Page) => {
    await own.emulateMedia({ reducedMotion: 'reduce' });
    await own.goto('/home');
    await expect(own.getByRole('heading', { name: 'Home' })).toBeVisible();
    await own.evaluate(axe.source);
  };
  const walk = async (own: Page) => {
    const isQuiet = watch(own);
    for (let address = left.shift(); address; address = left.shift()) {
      await openWithin(own, await findAddress(address, read), isQuiet);
      if ((await findFaults(own, address)).length === 0) continue;
      // On a busy machine something may still have been on its way.
      await own.waitForTimeout(3000);
      faults.push(...(await findFaults(own, address)));
    }
  };
  // The first one takes over the sign-in for all.
  await start(page);
  const others = Array.from({ length: PAGES - 1 }, async () => {
    const own = await context.newPage();
    await start(own);
    await walk(own);
  });
  await Promise.all([walk(page), ...others]);
  expect(faults.join('\n')).toBe('');
});
