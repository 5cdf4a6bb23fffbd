/*
 * Types into the fields of all listed screens, loads the app anew and compares what the fields
 * hold then with what they held before. The first round fills a map from each address to its
 * fields, and the second goes through that map and gathers what is lost, so that one run names all
 * the losses. Two shorter tests follow single drafts: a post whose writer decides to stay, and a
 * run whose save is refused because the session has ended.
 */
import type { Page, Route } from '@playwright/test';

import { addresses, findAddress } from './support/addresses';
import { openSession, signIn, signInByForm } from './support/people';
import { openWithin, shown, watch } from './support/screens';
import { expect, test } from './support/test';

const WORD = 'Zebra';
/**
 * Leaves out the inputs that take no typed text, since fill would fail on them.
 */
const FIELDS = 'input:not([type=checkbox], [type=radio], [type=range], [type=file]), textarea';

/** Forms that lie behind a button. A note that was begun lies among the others. */
const DOORS: Record<string, { first: string | RegExp; again?: string }> = {
  '/(tabs)/notes': { first: 'Add Note', again: WORD },
  '/(tabs)/nutrition': { first: /quick add/i },
  '/nutrition/food-search': { first: '+ New meal' },
  '/(tabs)/profile/coaching_plan': { first: 'New Plan' },
  '/(tabs)/profile/sessions': { first: 'Book a session' },
};

/** Fields that may come back empty, and why. */
const FORGETS: [RegExp, string][] = [
  [/search/i, 'It is typed anew in a moment.'],
  [/password/i, 'It must not lie on the device.'],
];

/** Leaving an unfinished post asks first, so it comes last. */
const inOrder = [...addresses.filter((address) => address !== '/compose/post'), '/compose/post'];

/**
 * Disabled and read-only fields are left out, as fill would wait for them in vain.
 */
const fieldsOf = (page: Page) => shown(page.locator(FIELDS)).and(page.locator(':enabled:not([readonly])'));

/** What stands in each field of the screen, by its name; a second one of the same name has a number. */
async function readFields(page: Page): Promise<Map<string, string>> {
  // The name is the first of these that isn't empty: the aria-label, the text of the first label,
  // the placeholder.
  const read = await fieldsOf(page).evaluateAll((fields) =>
    (fields as HTMLInputElement[]).map(
      (field) => [field.ariaLabel || field.labels?.[0]?.textContent || field.placeholder, field.value] as const,
    ),
  );
  // Without the numbers, a later field would overwrite an earlier one of the same name. Three
  // fields called Reps become Reps, Reps 2 and Reps 3. This holds between two rounds only while
  // the fields keep their order.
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
  // The count is asked again in each round, so that fields which appear through the typing are
  // filled too.
  for (let index = 0; index < (await fields.count()); index++) {
    // A field for numbers may refuse a word, so it gets a digit. Without an inputmode it counts as
    // text.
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
  // The doors are looked up by the address as listed, not by the one that findAddress makes of it.
  // On the second visit to the notes, the button to press is the begun note itself, which bears
  // the typed word; the other doors have the same button both times.
  const open = async (address: string, isAgain: boolean) => {
    await openWithin(page, await findAddress(address, read), isQuiet);
    const door = DOORS[address];
    if (!door) return;
    await shown(page.getByRole('button', { name: (isAgain && door.again) || door.first }))
      .first()
      .click();
    await isQuiet();
  };

  const start = async () => {
    // A full page load, which clears whatever the app held only in memory. The second call is thus
    // the reload that the test is about.
    await page.goto('/home');
    await expect(page.getByRole('heading', { name: 'Home' })).toBeVisible();
  };

  await start();
  const typed = new Map<string, Map<string, string>>();
  for (const address of inOrder) {
    await open(address, false);
    await typeEverywhere(page);
    // Keeps what the fields show, not what was typed, so a field that rewrites its input is
    // compared with its own form.
    typed.set(address, await readFields(page));
  }

  await start();
  const forgotten: string[] = [];
  for (const [address, before] of typed) {
    // The pattern sees the address as well as the name, so a field on /nutrition/food-search is
    // left out whatever it is called.
    const wanted = [...before].filter(([name]) => !FORGETS.some(([field]) => field.test(`${address}: ${name}`)));
    if (wanted.length === 0) continue;
    await open(address, true);
    // A field that is no longer there gives undefined, and so counts as lost too.
    const findLost = async () => {
      const now = await readFields(page);
      return wanted.filter(([name, value]) => now.get(name) !== value).map(([name]) => `${address}: ${name}`);
    };
    // Drafts may take a moment to come back. When the time is up, the catch notes what is still
    // lost instead of ending the test, and the next screen has its turn.
    await expect
      .poll(findLost, { timeout: 5000 })
      .toEqual([])
      .catch(async () => forgotten.push(...(await findLost())));
  }
  expect(forgotten).toEqual([]);
});

test('who keeps writing stays in the editor, also after a reload', async ({ page }) => {
  await signIn(page, 'ana');
  await page.goto('/compose/post');
  const caption = page.getByLabel("What's on your mind?");
  await caption.fill('Windy');
  await page.reload();
  await expect(caption).toHaveValue('Windy');
  await shown(page.getByRole('button', { name: 'Close' })).click();
  await page.getByRole('button', { name: 'Keep writing' }).click();
  await caption.fill('Windy, and cold');
  await expect(page).toHaveURL(/\/compose\/post/);
});

test('a run whose session ends as it is saved waits for the next sign-in', async ({ page, expectProblem }) => {
  expectProblem(/status of 401/);
  await signIn(page, 'ana');
  await page.goto('/running/log');
  const distance = page.getByLabel('DISTANCE (KM)');
  await distance.fill('5');
  await page.getByLabel('TIME (E.G. 27:30)').fill('25');
  // Kept in a constant because unroute below needs the same function to take away this very
  // handler.
  const refuse = (route: Route) => route.fulfill({ status: 401, json: {} });
  await page.route('**/api/**', refuse);
  await page.getByRole('button', { name: 'Save run' }).click();
  await expect(page).toHaveURL(/\/auth\/login/);
  // The refusal has to end before the sign-in, which needs real answers from the service.
  await page.unroute('**/api/**', refuse);
  await signInByForm(page, 'ana');
  await page.goto('/running/log');
  await expect(distance).toHaveValue('5');
  // Pressing the notice about the restored draft discards it, which leaves the field empty.
  await shown(page.getByRole('button', { name: /^Draft restored/ })).click();
  await expect(distance).toHaveValue('');
});
