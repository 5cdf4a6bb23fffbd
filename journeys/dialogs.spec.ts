import { openPiece } from './support/pieces';
import { expect, test } from './support/test';

test('asks in a dialog above an open sheet, and the back key closes one after the other', async ({ page }) => {
  await openPiece(page, 'dialogAboveSheet');
  const sheet = page.getByRole('button', { name: 'Delete run' });
  const dialog = page.getByText('Delete this run?');

  await page.getByRole('button', { name: 'Open the sheet' }).click();
  await sheet.click();
  await expect(dialog).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(dialog).toBeHidden();
  await expect(sheet).toBeVisible();

  await sheet.click();
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  await expect(page.getByRole('button', { name: 'Deleted' })).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('button', { name: 'Deleted' })).toBeHidden();
});
