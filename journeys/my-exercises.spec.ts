/*
 * Covers the list of a member's own exercises: deleting by a long press, pictures without a
 * connection, the wait for a video, and the return to a place far down. Some tests create
 * exercises on the server through signInWith, others answer the list's request themselves to
 * control its length or state. A deletion starts with hold, which ends as soon as the choices are
 * there.
 */
import type { APIRequestContext, Locator, Page } from '@playwright/test';

import { createAccount, signIn } from './support/people';
import { scrollTo, shown, waitUntilKept } from './support/screens';
import { expect, test } from './support/test';

/**
 * The star at the end admits further parameters, such as the start of a later page.
 */
const OWN_LIST = '**/api/exercises/?mine=true*';

/**
 * A plain name matches by substring, so 'Lift 1' would also find 'Lift 10'. Tests pass an anchored
 * pattern where that matters.
 */
const card = (page: Page, name: string | RegExp) => shown(page.getByRole('button', { name }));
/** Until its choices show, however slow the machine is. */
async function hold(exercise: Locator): Promise<void> {
  const page = exercise.page();
  // The mouse presses wherever the pointer is, so it has to be moved onto the exercise first.
  await exercise.hover();
  await page.mouse.down();
  await expect(page.getByRole('button', { name: 'Delete' })).toBeVisible();
  await page.mouse.up();
}

/** A library of `count` exercises, in pages of ten. */
function answerWithMany(page: Page, count: number) {
  return page.route(OWN_LIST, (route) => {
    const address = new URL(route.request().url());
    // The first request may lack a start, and Number(null) is 0. With a count of 100, start 0
    // gives Lift 1 to 10 and a next address with start=10, while start 90 gives Lift 91 to 100 and
    // no next. Pages are always full, so count has to be a multiple of ten.
    const start = Number(address.searchParams.get('start'));
    const results = Array.from({ length: 10 }, (_, index) => ({
      id: start + index + 1,
      name: `Lift ${start + index + 1}`,
      isOwner: true,
    }));
    address.searchParams.set('start', String(start + 10));
    return route.fulfill({ json: { results, next: start + 10 < count ? address.href : null, count } });
  });
}

/** As somebody new whose library has these. */
async function signInWith(page: Page, request: APIRequestContext, ...names: string[]): Promise<void> {
  const account = await createAccount(request);
  const headers = { authorization: `Bearer ${account.access}` };
  // Sent before the sign-in, so that the list has them when it first loads.
  for (const name of names) await request.post('/api/exercises/', { headers, data: { name } });
  await signIn(page, account);
}

test('deletes an exercise after a question', async ({ page, request }) => {
  await signInWith(page, request, 'Goblet Squat', 'Dead Bug');
  await page.goto('/workouts/exercises_tab');

  await hold(card(page, 'Dead Bug'));
  await expect(page.getByRole('dialog')).toContainText('Delete Dead Bug?');
  await page.getByRole('button', { name: 'Cancel' }).click();
  await hold(card(page, 'Goblet Squat'));
  await page.getByRole('button', { name: 'Delete' }).click();
  await expect(card(page, 'Goblet Squat')).toHaveCount(0);
  await page.reload();
  // This wait shows that the list has loaded. Without it, the count of zero below would also pass
  // on a page that is still empty.
  await expect(card(page, 'Dead Bug')).toBeVisible();
  await expect(card(page, 'Goblet Squat')).toHaveCount(0);
});

test('asks again when workouts hold copies', async ({ page, request, expectProblem }) => {
  expectProblem(/status of 409/);
  const deletions: string[] = [];
  await page.route('**/api/exercises/*/deletion-impact/', (route) => route.fulfill({ json: {} }));
  // After the number only a query or the end may follow, which keeps the deletion-impact address
  // out.
  await page.route(/\/api\/exercises\/\d+\/(\?|$)/, (route) => {
    if (route.request().method() !== 'DELETE') return route.fallback();
    deletions.push(new URL(route.request().url()).search);
    const refusal = {
      detail: 'In use.',
      code: 'exercise_in_use',
      ownWorkoutReferences: 2,
      externalWorkoutReferences: 1,
    };
    // The first deletion was recorded just above, so a length of 1 means that it is refused. The
    // second goes on to the server and really deletes.
    return deletions.length === 1 ? route.fulfill({ status: 409, json: refusal }) : route.fallback();
  });
  await signInWith(page, request, 'Push-up');
  await page.goto('/workouts/exercises_tab');
  await hold(card(page, 'Push-up'));
  await page.getByRole('button', { name: 'Delete' }).click();
  await expect(page.getByRole('dialog', { name: 'Delete everywhere?' })).toContainText('1 copied workout belongs');
  await page.getByRole('button', { name: 'Delete everywhere' }).click();
  await expect(card(page, 'Push-up')).toHaveCount(0);
  // The first attempt carries no query. Only the confirmed one asks for the copies to go as well.
  expect(deletions).toEqual(['', '?delete_everywhere=true']);
});

test('opens with its pictures without reception', { tag: '@device' }, async ({ page, context, expectProblem }) => {
  expectProblem(/ERR_INTERNET_DISCONNECTED|Network Error/);
  await signIn(page, 'ana');
  await page.goto('/workouts/exercises_tab');
  await expect(card(page, 'Push-up')).toBeVisible();
  await waitUntilKept(page);
  const picture = card(page, 'Push-up').locator('img').last();
  // Each try waits longer than the one before, 2 seconds, then 4, then 6, so that a slow download
  // gets enough time at some point.
  let tries = 0;
  await expect(async () => {
    tries += 1;
    await page.reload();
    // A new start breaks off what was being fetched.
    await expect(picture).toHaveAttribute('src', /\/device\//, { timeout: tries * 2000 });
  }).toPass();

  await context.setOffline(true);
  await page.reload();
  await expect(picture).toHaveAttribute('src', /\/device\//);
  // An address alone proves little: the width stays 0 until the picture has really been decoded.
  await expect.poll(() => picture.evaluate((element: HTMLImageElement) => element.naturalWidth)).toBeGreaterThan(0);
});

test('shows by itself when a video is ready', async ({ page }) => {
  let answers = 0;
  await page.route(OWN_LIST, (route) => {
    answers += 1;
    // The first two answers say processing, the third says ready. As the test never reloads, the
    // page has to ask again by itself.
    const processingStatus = answers > 2 ? 'ready' : 'processing';
    return route.fulfill({ json: [{ id: 1, name: 'Box Jump', processingStatus }] });
  });
  await signIn(page, 'ana');
  await page.goto('/workouts/exercises_tab');
  await expect(card(page, 'Box Jump, Video still processing')).toBeVisible();
  await expect(card(page, /^Box Jump$/)).toBeVisible();
});

test('comes back from an exercise to the same place of a long list', async ({ page }) => {
  await answerWithMany(page, 100);
  await signIn(page, 'ana');
  await page.goto('/workouts/exercises_tab');
  await card(page, /^Lift 1$/).hover();
  // Lift 43 comes with the fifth page, the one from start 40, so the list has to load several
  // times on the way.
  const far = card(page, /^Lift 43$/);
  await scrollTo(page, far);
  await far.click();
  await expect(page).toHaveURL(/\/player\/single\?exerciseId=43$/);
  await page.goBack();
  // An element can count as visible while it is scrolled away, so this asks for the viewport.
  await expect(far).toBeInViewport();
});
