import type { Page } from '@playwright/test';

import { addresses, findAddress, LEAD_BACK } from './support/addresses';
import { openSession, signIn } from './support/people';
import { openWithin, shown, watch } from './support/screens';
import { expect, test } from './support/test';

const WORD = 'Zebra';
const FIELDS = 'input:not([type=checkbox], [type=radio], [type=range], [type=file]), textarea';

/** Forms that lie behind a button. A note that was begun lies among the others. */
const DOORS: Record<string, { first: string | RegExp; again?: string }> = {
  '/(tabs)/notes': { first: 'Add Note', again: WORD },
  '/(tabs)/nutrition': { first: /quick add/i },
  '/(tabs)/profile/coaching_plan': { first: 'New Plan' },
  '/(tabs)/profile/sessions': { first: 'Book a session' },
};

/** Fields that may come back empty, and why. */
const FORGETS: [RegExp, string][] = [[/search|find/i, 'A search is typed anew in a moment.']];

/** Leaving an unfinished post asks first, so it comes last. */
const inOrder = [
  ...addresses.filter((address) => !LEAD_BACK.test(address) && address !== '/compose/post'),
  '/compose/post',
];

const fieldsOf = (page: Page) => shown(page.locator(FIELDS)).and(page.locator(':enabled:not([readonly])'));

/** What stands in each field of the screen, by its name; a second one of the same name has a number. */
async function readFields(page: Page): Promise<Map<string, string>> {
  const read = await fieldsOf(page).evaluateAll((fields) =>
    (fields as HTMLInputElement[]).map(
      (field) => [field.ariaLabel || field.labels?.[0]?.textContent || field.placeholder, field.value] as const,
    ),
  );
  const found = new Map<string, string>();
  for (const [name, value] of read) {
    let unique = name;
    for (let count = 2; found.has(unique); count++) unique = `${name} ${count}`;
    found.set(unique, value);
  }
  return found;
}

async function typeEverywhere(page: Page): Promise<void> {
  const fields = fieldsOf(page);
  for (let index = 0; index < (await fields.count()); index++) {
    const isNumber = /decimal|numeric/.test((await fields.nth(index).getAttribute('inputmode')) ?? '');
    await fields.nth(index).fill(isNumber ? '7' : WORD);
  }
}

test.use({ trace: 'off' });

test('whatever was typed anywhere is there again after a reload', async ({ page, expectProblem }) => {
  // There are many screens, and a busy machine takes its time with each.
  test.setTimeout(600_000);
  // There is no device that asks to be linked.
  expectProblem(/404 .*\/device-links\//);
  const session = await openSession(page, 'ana');
  await signIn(page, session);
  await page.emulateMedia({ reducedMotion: 'reduce' });
  const read = async (path: string) => {
    const answer = await page.request.get(path, { headers: { Authorization: `Bearer ${session.access}` } });
    return answer.json();
  };
  const isQuiet = watch(page);
  const open = async (address: string, isAgain: boolean) => {
    await openWithin(page, await findAddress(address, read));
    await isQuiet();
    const door = DOORS[address];
    if (!door) return;
    await shown(page.getByRole('button', { name: (isAgain && door.again) || door.first }))
      .first()
      .click();
    await isQuiet();
  };

  await page.goto('/home');
  const typed = new Map<string, Map<string, string>>();
  for (const address of inOrder) {
    await open(address, false);
    await typeEverywhere(page);
    typed.set(address, await readFields(page));
  }

  await page.goto('/home');
  const forgotten: string[] = [];
  for (const [address, before] of typed) {
    const wanted = [...before].filter(([name]) => !FORGETS.some(([field]) => field.test(`${address}: ${name}`)));
    if (wanted.length === 0) continue;
    await open(address, true);
    const findLost = async () => {
      const now = await readFields(page);
      return wanted.filter(([name, value]) => now.get(name) !== value).map(([name]) => `${address}: ${name}`);
    };
    await expect
      .poll(findLost, { timeout: 5000 })
      .toEqual([])
      .catch(async () => forgotten.push(...(await findLost())));
  }
  expect(forgotten).toEqual([]);
});
