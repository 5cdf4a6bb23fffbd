/*
 * Drives a long chat list in a real browser and checks what stays put while it grows at both ends.
 * Rows are found by their label, and older ones count down below zero. The steps build on each
 * other: the wheel leads far into the past, positions are measured there, and only then does the
 * button lead back to the newest row.
 */
import type { Page } from '@playwright/test';

import { openPiece } from './support/pieces';
import { expect, test } from './support/test';

const row = (page: Page, number: number) => page.getByLabel(`Row ${number}`, { exact: true });
const placeOf = async (page: Page, number: number) => (await row(page, number).boundingBox())?.y;

/** The row in the middle of the list; 1 where nothing is drawn. */
const rowInSight = (page: Page): Promise<number> =>
  page.evaluate(() => {
    const found = document.elementFromPoint(200, 500)?.closest('[role=listitem]');
    return Number(found?.ariaLabel?.replace('Row ', '') ?? 1);
  });

test('a chat of 10,000 rows draws few of them, keeps the place and follows the newest', async ({ page }) => {
  await openPiece(page, 'chatList');
  await expect(row(page, 0)).toBeInViewport();
  await page.getByRole('button', { name: 'Write' }).click();
  await expect(row(page, 1)).toBeInViewport();

  await page.mouse.move(200, 500);
  await expect
    .poll(async () => {
      // Another 3000 pixels upwards with each try. A moment without a row at that point reads as
      // 1, which is not below -400, so the poll goes on.
      await page.mouse.wheel(0, -3000);
      return rowInSight(page);
    })
    .toBeLessThan(-400);
  await expect(row(page, -60)).toHaveCount(0);
  const read = await rowInSight(page);
  const place = await placeOf(page, read);
  for (const what of ['Write', 'Load older']) {
    await page.getByRole('button', { name: what }).click();
    await page.waitForTimeout(200);
    // The height has to match exactly, whether a row was added below the reader or older ones
    // above.
    expect(await placeOf(page, read)).toBe(place);
  }
  expect(await page.getByRole('listitem').count()).toBeLessThan(400);

  await page.getByRole('button', { name: 'To the newest' }).click();
  // Row 1 came from the first Write, row 2 from the one in the loop.
  await expect(row(page, 2)).toBeInViewport();
  await expect(page.getByRole('button', { name: 'At the newest' })).toBeVisible();
});
