/*
 * Takes one treadmill run from its start to the saved result, with trouble on the way: a reload in
 * the middle, a distance that can't be read and a save that fails. The page's clock is installed
 * before the running screen opens, so that twenty minutes can pass at once. The steps build on
 * each other, as the speed set on the ruler decides the distance that is expected after the
 * reload.
 */
import type { Page } from '@playwright/test';

import { createAccount, signIn } from './support/people';
import { shown } from './support/screens';
import { expect, test } from './support/test';

const button = (page: Page, name: string | RegExp) => shown(page.getByRole('button', { name }));
const text = (page: Page, words: string | RegExp) => shown(page.getByText(words));

test('a treadmill run outlives a reload and a failed save, and has the distance of its console', async ({
  page,
  context,
  request,
  expectProblem,
}) => {
  expectProblem(/ERR_FAILED|The run could not be saved|maplibre/);
  await context.grantPermissions(['geolocation']);
  await signIn(page, await createAccount(request));
  await page.clock.install();
  await page.goto('/running');
  await button(page, 'Start a GPS run').click();
  await button(page, /^Tempo/).click();
  await button(page, 'Treadmill').click();
  await button(page, 'Start treadmill run').click();
  await expect(text(page, 'Get ready…')).toBeVisible();
  await expect(button(page, 'Pause')).toBeVisible();

  const ruler = page.getByRole('slider', { name: 'Belt speed' });
  // On a busy machine the ruler takes a moment to find its place.
  const isInPlace = () => ruler.evaluate((element) => [...element.children].some(({ scrollLeft }) => scrollLeft > 900));
  await expect.poll(isInPlace).toBe(true);
  const { x, y, width } = (await ruler.boundingBox())!;
  await page.mouse.move(x + width / 2, y + 10);
  await page.mouse.down();
  await page.mouse.move(x + width / 2 - 140, y + 10, { steps: 10 });
  await page.mouse.up();
  // A drag needn't end on an exact value, so the pattern takes 9.8, 9.9 and whatever lies from 10
  // to 19.9.
  await expect(ruler).toHaveAttribute('aria-valuenow', /^(9\.[89]|1\d(\.\d)?)$/);
  // The keys give an exact speed, wherever the drag ended: Home goes back to the start of the
  // ruler, and twelve steps from there make 12.5.
  await ruler.press('Home');
  for (let kmh = 0; kmh < 12; kmh++) await ruler.press('PageUp');
  await expect(ruler).toHaveAttribute('aria-valuenow', '12.5');
  // A third of an hour at 12.5 km/h makes 12.5 / 3 = 4.17 km, which fits the 4.1 and one more
  // digit expected below.
  await page.clock.fastForward('20:00');
  await expect(text(page, '20 min tempo — comfortably hard')).toBeVisible();

  // The handler has to be there before the reload, which can't go on while a dialog waits for its
  // answer.
  page.once('dialog', (dialog) => void dialog.accept());
  await page.reload();
  await expect(text(page, /^20:\d\d$/)).toBeVisible();
  await expect(text(page, /^4\.1\d$/)).toBeVisible();
  await button(page, 'Resume').click();
  await page.goBack();
  await expect(page.getByText(/^Finish: 4\.1\d km in 20:\d\d\?$/)).toBeVisible();

  const console = page.getByLabel('Distance on the treadmill display');
  await console.fill('x');
  await page.getByRole('button', { name: 'Save run' }).click();
  await expect(page.getByText('Check the distance')).toBeVisible();
  await page.getByRole('button', { name: 'OK' }).click();
  // The comma counts as a decimal sign: the result reads 4.50 km in the end, not the 4.17 km that
  // the belt speed gives.
  await console.fill('4,5');
  await page.route('**/api/running/runs/', (route) => route.abort());
  await page.getByRole('button', { name: 'Save run' }).click();
  await expect(page.getByText('Could not save the run — it stays on screen, try again.')).toBeVisible();
  await page.getByRole('button', { name: 'OK' }).click();
  await page.unroute('**/api/running/runs/');
  await button(page, 'Finish').last().click();
  // The typed distance has outlived the failed save, so the second attempt needs no new input.
  await expect(console).toHaveValue('4,5');
  await page.getByRole('button', { name: 'Save run' }).click();

  await page
    .getByRole('button', { name: 'Take a bow' })
    .or(page.getByRole('button', { name: "Let's go" }))
    .click();
  await page.getByRole('button', { name: 'Keep it going' }).click();
  await expect(page.getByText(/^4\.50 km · /)).toBeVisible();
  await page.getByRole('button', { name: 'Not now' }).click();
  await page.goto('/running/treadmill');
  await expect(button(page, 'Start treadmill run')).toBeVisible();
});
