/*
 * Lives through a day of a food diary without a connection and then compares what the service
 * holds with what was done. Meals are logged, edited, moved and deleted, a food is created and
 * water is counted, all while offline. A reload in between shows that the changes are on the
 * device and not merely in memory. After the connection returns, mealsOn reads the service
 * directly, so a thing sent twice or lost would show in its lists.
 */
import type { APIRequestContext, Page } from '@playwright/test';

import { addDaysIso, localToday } from '../src/core/localDate';
import { createAccount, signIn } from './support/people';
import { shown, waitUntilKept, waitUntilQueued } from './support/screens';
import { expect, test } from './support/test';

const NO_CONNECTION = /ERR_INTERNET_DISCONNECTED|Network Error/;

async function log(page: Page, name: string, calories: string): Promise<void> {
  await shown(page.getByText('Quick add manually')).first().click();
  await page.getByLabel('Meal name *').fill(name);
  await page.getByLabel('Calories').fill(calories);
  // The decimal comma is deliberate: the service is later expected to hold 7.5.
  await page.getByLabel('Protein (g)').fill('7,5');
  await page.getByRole('button', { name: 'Log Meal' }).click();
  await expect(shown(page.getByText(name, { exact: true }))).toBeVisible();
}

async function chooseFor(page: Page, meal: string, action: string): Promise<void> {
  await shown(page.getByRole('button', { name: `More for ${meal}` })).click();
  await page.getByRole('button', { name: action }).click();
}

/**
 * Asks the service and not the page. A meal becomes one text of name, calories and protein, such
 * as 'Apple 80 7.5', which makes whole days easy to compare.
 */
const mealsOn = async (request: APIRequestContext, access: string, date: string) => {
  const headers = { Authorization: `Bearer ${access}` };
  const meals = await (await request.get(`/api/nutrition/meals/?date=${date}`, { headers })).json();
  const summary = await (await request.get(`/api/nutrition/meals/summary/?date=${date}`, { headers })).json();
  return {
    water: summary.waterGlasses as number,
    // Whichever had to be tried again comes later.
    meals: (meals as { name: string; calories: number; proteinG: number }[])
      .map(({ name, calories, proteinG }) => `${name} ${calories} ${proteinG}`)
      .sort(),
  };
};

test(
  'brings a day without reception to the service, each thing once',
  { tag: '@device' },
  async ({ page, context, request, expectProblem }) => {
    expectProblem(NO_CONNECTION);
    const account = await createAccount(request);
    const today = localToday();
    const tomorrow = addDaysIso(today, 1);
    await signIn(page, account);
    await page.goto('/nutrition');
    await expect(shown(page.getByText('Nothing logged yet')).first()).toBeVisible();
    // The page has to be kept on the device before the connection goes, or the reload further down
    // would have nothing to open.
    await waitUntilKept(page);

    await context.setOffline(true);
    await expect(page.getByText(/^You're offline/)).toBeVisible();
    await log(page, 'Porridge', '300,5');
    await log(page, 'Apple', '80');
    await log(page, 'Mistake', '9000');

    await chooseFor(page, 'Porridge', 'Edit name & amounts');
    await page.getByLabel('Name', { exact: true }).fill('Oats');
    // Two decimal points are no number, so the form has to say so and stay open for the corrected
    // value.
    await page.getByLabel('protein', { exact: true }).fill('7.5.1');
    await expect(page.getByText('Protein: Enter a number, such as 62.5.')).toBeVisible();
    await page.getByLabel('protein', { exact: true }).fill('12,5');
    await page.getByRole('button', { name: 'Save changes' }).click();
    await chooseFor(page, 'Apple', 'Move to another day');
    // Apple leaves today before the service has ever heard of it, so both the logging and the move
    // are still waiting.
    await page.getByLabel('Day', { exact: true }).fill(tomorrow);
    await page.getByRole('button', { name: 'Move', exact: true }).click();
    // This meal is made and deleted within the same offline time, and must turn up neither after
    // the reload nor in the service.
    await chooseFor(page, 'Mistake', 'Delete');
    await page.getByRole('button', { name: 'Delete', exact: true }).click();
    await expect(page.getByText('Mistake')).toHaveCount(0);
    // A food that nobody has described yet.
    await shown(page.getByRole('button', { name: 'Add food to Breakfast' })).click();
    await page.getByLabel('Search foods…').fill('Skyr bowl');
    await shown(page.getByRole('button', { name: 'Create “Skyr bowl”' })).click();
    // Here the comma separates thousands: '1,200' becomes 1200, while '300,5' above becomes 300.5.
    await page.getByLabel('kcal', { exact: true }).fill('1,200');
    await page.getByRole('button', { name: 'Save & log' }).click();
    await page.getByRole('button', { name: 'Add to list' }).click();
    await shown(page.getByRole('button', { name: 'Log to Breakfast' })).click();
    await expect(shown(page.getByRole('button', { name: 'More for Skyr bowl' }))).toBeVisible();

    // Two taps in a row set the count to 2 and then to 3. The last one has to stand in the end.
    await shown(page.getByRole('button', { name: '2 of 8 glasses' })).click();
    await shown(page.getByRole('button', { name: '3 of 8 glasses' })).click();
    // Reloading before the change is in the queue could lose it.
    await waitUntilQueued(page, 'water.set');

    await page.reload();
    await expect(shown(page.getByText('Oats'))).toBeVisible();
    // Oats with 300.5 and the bowl with 1200 make 1500.5, shown as 1501. Apple with 80 has moved
    // away and Mistake with 9000 is deleted, so neither may be counted.
    await expect(shown(page.getByText('1501', { exact: true }))).toBeVisible();
    await expect(shown(page.getByText('3/8'))).toBeVisible();
    await shown(page.getByRole('button', { name: 'Day after' })).click();
    await expect(shown(page.getByText('Apple'))).toBeVisible();

    await context.setOffline(false);
    // Polls, since the queued changes need some time after the connection is back. Protein was
    // never entered for the bowl and arrives as 0.
    await expect
      .poll(() => mealsOn(request, account.access, today))
      .toEqual({
        water: 3,
        meals: ['Oats 300.5 12.5', 'Skyr bowl 1200 0'],
      });
    // Protein 7.5 shows that the move kept the values that were logged. Water belongs to today, so
    // tomorrow stays at 0.
    await expect.poll(() => mealsOn(request, account.access, tomorrow)).toEqual({ water: 0, meals: ['Apple 80 7.5'] });
    await shown(page.getByRole('button', { name: 'Day before' })).click();
    await expect(shown(page.getByText('Oats'))).toBeVisible();
    await expect(page.getByText('Mistake')).toHaveCount(0);
  },
);
