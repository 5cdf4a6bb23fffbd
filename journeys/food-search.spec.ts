/*
 * Takes a user through the food log of a meal in two journeys. The first puts a searched food and
 * a scanned one on the same list and logs both with a single click. The second builds a recipe
 * from one ingredient, then logs half a serving of it. Each step works on what the step before
 * left on the screen, so their order can't be changed.
 */
import path from 'node:path';

import type { Page } from '@playwright/test';

import { createAccount, signIn } from './support/people';
import { shown } from './support/screens';
import { expect, strict, test, wholeBrowser } from './support/test';

/** Somebody holds the packet of Millbrook's rolled oats in front of the camera. */
const film = path.join(__dirname, 'support/barcode.mjpeg');

// This comes before the launch options below, which receive the options in force so far and spread
// them. The camera flag is added to the earlier flags instead of replacing them, and args must
// already be an array there.
test.use(wholeBrowser);
test.use({
  permissions: ['camera'],
  launchOptions: async ({ launchOptions }, provide) =>
    provide({ ...launchOptions, args: [...launchOptions.args!, `--use-file-for-fake-video-capture=${film}`] }),
});

const button = (page: Page, name: string | RegExp) => shown(page.getByRole('button', { name }));

test('searches, weighs and scans foods, and logs them in one go', strict, async ({ page, request }) => {
  await signIn(page, await createAccount(request));
  await page.goto('/nutrition');
  await button(page, 'Add food to Lunch').click();

  await page.getByLabel('Search foods…').fill('banan');
  // Several foods may match, and a click on more than one element fails, hence the first.
  await button(page, /^Bananas?,/)
    .first()
    .click();
  await page.getByLabel('grams').fill('150');
  await button(page, 'Add to list').click();

  await button(page, 'Scan a barcode').click();
  // Nobody types here: the 40 grams must come with the scanned product.
  await expect(page.getByRole('dialog', { name: 'Rolled oats' }).getByLabel('grams')).toHaveValue('40');
  await button(page, 'Add to list').click();
  await expect(page.getByText(/^2 foods · \d+ kcal$/)).toBeVisible();

  await button(page, 'Log to Lunch').click();
  await expect(shown(page.getByText('Rolled oats (Millbrook)'))).toBeVisible();
  await expect(shown(page.getByText(/^Banana/))).toBeVisible();
});

// The numbers hang together: 400 g of lentils at 116 kcal per 100 g make 464 kcal, two servings
// make 232 each, and half a serving is 116 again.
test('cooks for two and eats half a serving', async ({ page }) => {
  await signIn(page, 'ana');
  await page.goto('/nutrition');
  await button(page, 'Add food to Dinner').click();
  await button(page, '+ Recipe').click();
  await page.getByLabel('Recipe name').fill('Red pot');
  await page.getByLabel('Servings').fill('2');
  await button(page, 'Add ingredient').click();
  await page.getByLabel('Search an ingredient…').fill('lentils');
  await button(page, /^Lentils, cooked/).click();
  await page.getByLabel('grams in the recipe').fill('400');
  await button(page, 'Add to recipe').click();
  await expect(page.getByText('Whole recipe: 464 kcal · 400g')).toBeVisible();
  await button(page, 'Save').click();

  await button(page, 'Red pot, Recipe · 232 kcal/serving · makes 2').click();
  await button(page, '×0.5').click();
  await button(page, 'Add to list').click();
  await button(page, 'Log to Dinner').click();
  await expect(shown(page.getByText('Red pot ×0.5'))).toBeVisible();
  await expect(shown(page.getByText(/^116\skcal\s·/))).toBeVisible();
});
