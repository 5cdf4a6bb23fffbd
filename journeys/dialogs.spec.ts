/*
 * Tries the sheets and dialogs of a small test page where layers, timing and touch meet. The tests
 * cover the order in which the back key closes things, a finger or second tap that lands on what
 * has just appeared or vanished, and a keyboard that shrinks the visible part. Touches, time and
 * the viewport are simulated, so that these moments come about in the same way in each run.
 */
import { openPiece } from './support/pieces';
import { expect, test } from './support/test';

test('asks in a dialog above an open sheet, and the back key closes one after the other', async ({ page }) => {
  await openPiece(page, 'dialogs');
  const sheet = page.getByRole('button', { name: 'Delete run' });
  const dialog = page.getByText('Delete this run?');

  await page.getByRole('button', { name: 'Open the sheet' }).click();
  await sheet.click();
  await expect(dialog).toBeVisible();
  // The first Escape may close the dialog alone. The sheet below it has to stay, since the next
  // step deletes from there.
  await page.keyboard.press('Escape');
  await expect(dialog).toBeHidden();
  await expect(sheet).toBeVisible();

  await sheet.click();
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  await expect(page.getByRole('button', { name: 'Deleted', exact: true })).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('button', { name: 'Deleted', exact: true })).toBeHidden();
});

test('a long press chooses nothing in the dialog that it opens under the finger', async ({ page }) => {
  await openPiece(page, 'dialogs');
  const run = page.getByRole('button', { name: 'Run', exact: true });
  const remove = page.getByRole('button', { name: 'Delete', exact: true });
  // Raw touch events keep the start and the end of a touch apart, so the dialog can open while the
  // finger is still down.
  const finger = await page.context().newCDPSession(page);
  const holdAt = async (x: number, y: number) => {
    await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }] });
    await expect(remove).toBeVisible();
    await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  };
  await expect(run).toBeVisible();
  // This first press merely finds out where Delete will appear. The dialog is then closed without
  // a choice.
  await holdAt(200, 100);
  const place = (await remove.boundingBox())!;
  await page.keyboard.press('Escape');
  await expect(remove).toBeHidden();

  // The second press begins at the middle of that place, so Delete comes up right under the finger
  // and the finger is lifted on it.
  await holdAt(place.x + place.width / 2, place.y + place.height / 2);
  // The dialog must still be open here. Had lifting the finger chosen Delete, there would be
  // nothing left to click.
  await remove.click();
  await expect(page.getByRole('button', { name: 'Deleted run' })).toBeVisible();
});

test('the second of two taps that close a sheet presses nothing below it', async ({ page }) => {
  // The clock has to be installed before the page loads, so that the page's own timers run on it.
  await page.clock.install();
  await openPiece(page, 'dialogs');
  const open = page.getByRole('button', { name: 'Open the sheet' });
  const sheet = page.getByRole('button', { name: 'Delete run' });
  // Measured while the sheet is closed. Later the same point lies above the sheet's opener, so a
  // second tap that got through would open the sheet again.
  const { x, y } = (await open.boundingBox())!;
  const tap = () => page.mouse.click(x + 20, y + 20);
  await open.click();
  await expect(sheet).toBeVisible();
  // However slow the machine is, the two taps follow each other.
  await page.clock.pauseAt(Date.now() + 60_000);
  await tap();
  await tap();
  await expect(sheet).toBeHidden();
  await page.clock.resume();
  // With time running again the opener has to work as usual, so the protection may not last.
  await open.click();
  await expect(sheet).toBeVisible();
});

test("keeps a sheet's field and its button above the phone's keyboard", async ({ page }) => {
  await page.addInitScript(() => {
    // Stands in for the browser's own viewport before the page's scripts run. It is an
    // EventTarget, so the page can listen for resize and the test can send it.
    const viewport = Object.assign(new EventTarget(), { width: 412, height: 892, scale: 1, offsetTop: 0 });
    Object.defineProperty(window, 'visualViewport', { value: viewport });
  });
  await openPiece(page, 'dialogs');
  await page.getByRole('button', { name: 'Open the sheet' }).click();
  const visiblePart = async (name: string) => {
    const { y, height } = (await page.getByRole(name === 'Notes' ? 'textbox' : 'button', { name }).boundingBox())!;
    return [y, y + height];
  };
  // The keyboard comes, and the browser has pushed the page up for the field that it would have covered.
  await page.evaluate(() => {
    const viewport = window.visualViewport!;
    Object.assign(viewport, { height: 500, offsetTop: 80 });
    viewport.dispatchEvent(new Event('resize'));
  });
  // The visible part runs from 80 to 80 + 500 = 580. The lower edge of Save is polled, because the
  // sheet may need a moment to move, and the upper edge of Notes must not lie above 80.
  await expect.poll(async () => (await visiblePart('Save'))[1]).toBeLessThanOrEqual(580);
  expect((await visiblePart('Notes'))[0]).toBeGreaterThanOrEqual(80);
});
