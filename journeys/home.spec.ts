/*
 * Checks that Home keeps what it has: its content when the network goes, and its arrangement when
 * the page is loaded again. Both tests bring the page into a state, wait until that state is
 * stored, and reload. Without those waits the reload could come too early and find the old state
 * or none.
 */
import type { Page } from '@playwright/test';

import { createAccount, signIn } from './support/people';
import { shown, waitUntilAnswered, waitUntilKept } from './support/screens';
import { expect, strict, test } from './support/test';

const text = (page: Page, what: string | RegExp) => shown(page.getByText(what, { exact: true }));

test('Home tells the day also without reception', { tag: '@device' }, async ({ page, context, expectProblem }) => {
  expectProblem(/Network Error|ERR_INTERNET_DISCONNECTED/);
  await signIn(page, 'ana');
  await page.goto('/home');
  await page.getByRole('button', { name: 'Keep it burning' }).click();
  await expect(text(page, 'WEEK CHECK-IN')).toBeVisible();
  await waitUntilKept(page);
  // Both waits belong before the network is cut, as nothing can be fetched afterwards.
  await waitUntilAnswered(page, '/api/home/summary/', '/api/running/plan/');

  await context.setOffline(true);
  await page.reload();
  await expect(text(page, 'READY')).toBeVisible();
  await expect(text(page, 'WEEK CHECK-IN')).toBeVisible();
  await expect(text(page, 'RUNNING THIS WEEK')).toBeVisible();
});

test('a panel that was moved and one that was hidden stay so', strict, async ({ page, request }) => {
  await signIn(page, await createAccount(request));
  await page.goto('/home');
  const customize = () => shown(page.getByRole('button', { name: 'Customize dashboard' })).click();
  const place = (name: string) => page.getByRole('slider', { name: `Place of ${name}` });
  await customize();

  const league = page.getByText('Weekly league', { exact: true });
  // Only once the sheet has come up, the panel stays where it is found.
  let y = 0;
  // Compares each position with the one of the poll before, and ends once two in a row are equal.
  // The drag below starts from that y.
  await expect
    .poll(async () => {
      const before = y;
      ({ y } = (await league.boundingBox())!);
      return y === before;
    })
    .toBe(true);
  const { x } = (await league.boundingBox())!;
  await page.mouse.move(x + 5, y + 5);
  await page.mouse.down();
  // Goes up by 106 pixels in four moves, so that the page sees a drag under way and not a single
  // jump.
  await page.mouse.move(x + 5, y + 5 - 2 * 53, { steps: 4 });
  await page.mouse.up();
  await expect(place('Weekly league')).toHaveAttribute('aria-valuetext', '2 of 12');
  // Others change the profile as well.
  const saved = page.waitForResponse(
    (answer) => answer.ok() && Boolean(answer.request().postDataJSON()?.homePanels?.hidden.includes('weather')),
  );
  // The wait for the answer was set up before this click, so a quick answer isn't missed. It takes
  // only a successful one whose request lists the weather panel as hidden.
  await page.getByRole('button', { name: 'Hide Weather' }).click();
  // A reload before this answer could cut the request off.
  await saved;

  await page.reload();
  await customize();
  await expect(place('Weekly league')).toHaveAttribute('aria-valuetext', '2 of 12');
  await expect(page.getByRole('button', { name: 'Show Weather' })).toBeVisible();
});
