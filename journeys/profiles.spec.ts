/*
 * Follows the ways between profiles, follower lists and shared workouts, and checks that going
 * back leads to the screen before with its content up to date. Trainers and their workouts are
 * made over the API first; the page then looks at them as another account or signed out. The last
 * test replaces the server's answers to show how a very long list behaves.
 */
import type { Page } from '@playwright/test';

import { createAccount, signIn } from './support/people';
import { scrollTo, shown } from './support/screens';
import { expect, strict, test } from './support/test';
import { createTrainer, newName } from './support/workouts';

const title = (page: Page, name: string) => shown(page.getByRole('heading', { name, exact: true }));
/**
 * Presses the app's own button, unlike page.goBack, which uses the browser's history. Exact,
 * because a loose match for 'Back' would also find 'Go back'.
 */
const back = (page: Page) => shown(page.getByRole('button', { name: 'Back', exact: true })).click();
const button = (page: Page, name: string) => shown(page.getByRole('button', { name, exact: true }));

test('from a profile to its followers, to one of them and back', strict, async ({ page, request }) => {
  const [one, other] = [await createTrainer(request), await createTrainer(request)];
  const [first, second] = [newName('Heavy day'), newName('Easy day')];
  await one.makeWorkout(first, 'Bench Press');
  await other.makeWorkout(second, 'Plank');
  const [name, otherName] = [one.account.username, other.account.username];
  // Makes the one follower that the link '1 Follower' below counts on.
  await other.send('POST', `/api/users/${name}/follow/`);

  await signIn(page, await createAccount(request));
  await page.goto(`/users/${name}`);
  await expect(shown(page.getByText(first))).toBeVisible();
  await shown(page.getByRole('link', { name: '1 Follower' })).click();
  // The space after the name ends it, so a username that merely begins like this one doesn't
  // match.
  await shown(page.getByRole('link', { name: new RegExp(`@${otherName} `) })).click();
  await expect(title(page, `@${otherName}`)).toBeVisible();
  await expect(shown(page.getByText(second))).toBeVisible();
  // The two profiles have differently named workouts, so this notices content of the first profile
  // left standing on the second.
  await expect(shown(page.getByText(first))).toBeHidden();

  // What is done there shows in the list that led there.
  await button(page, `Follow @${otherName}`).click();
  await back(page);
  await expect(button(page, `Following @${otherName}`)).toBeVisible();
  await back(page);
  await expect(title(page, `@${name}`)).toBeVisible();
  await expect(shown(page.getByText(first))).toBeVisible();
  await expect(shown(page.getByText(second))).toBeHidden();

  // Explore is reached from the profile, and its button has another name, 'Go back'. It must lead
  // to the same profile, not further back into the lists.
  await button(page, 'Search').click();
  await expect(title(page, 'Explore')).toBeVisible();
  await button(page, 'Go back').click();
  await expect(title(page, `@${name}`)).toBeVisible();
});

test('follows somebody without reception, and takes a request to a private account back', async ({
  page,
  context,
  request,
  expectProblem,
}) => {
  expectProblem(/Network Error|ERR_INTERNET_DISCONNECTED/);
  const open = await createTrainer(request);
  const { username } = open.account;
  await signIn(page, await createAccount(request));
  await page.goto(`/users/${username}`);
  await expect(button(page, `Follow @${username}`)).toBeVisible();
  await context.setOffline(true);
  await button(page, `Follow @${username}`).click();
  // The count has to rise while the connection is still off, so it can't come from an answer of
  // the server.
  await expect(shown(page.getByLabel('1 Follower'))).toBeVisible();
  await context.setOffline(false);
  // Asks the server itself, as the page already showed the follower before anything was sent.
  // Polling gives the held request time to go out.
  await expect.poll(async () => (await open.send('GET', `/api/users/${username}/`)).followersCount).toBe(1);

  await page.goto('/users/leila');
  await expect(shown(page.getByText('This account is private'))).toBeVisible();
  await button(page, 'Follow @leila').click();
  // A private account answers a follow with a request, and pressing the same button again
  // withdraws it.
  await button(page, 'Requested @leila').click();
  await expect(button(page, 'Follow @leila')).toBeVisible();
});

test("copies somebody's workout into the own list", async ({ page, request }) => {
  const trainer = await createTrainer(request);
  const workout = newName('Hill legs');
  await trainer.makeWorkout(workout, 'Back Squat');
  await signIn(page, await createAccount(request));
  await page.goto(`/users/${trainer.account.username}`);
  await button(page, 'Copy workout to my profile').click();
  await expect(page.getByText(`Workout copied to your profile as ${workout}!`)).toBeVisible();
  // Loads the list anew, so the copy has to be in the viewer's own workouts and not just in the
  // message.
  await page.goto('/workouts');
  await expect(shown(page.getByText(workout))).toBeVisible();
});

test('a shared link opens its player once, also for who is signed out', async ({ page, request }) => {
  const trainer = await createTrainer(request);
  const { username } = trainer.account;
  const { id } = await trainer.makeWorkout(newName('Shared'), 'Back Squat', 'Plank');
  // Nobody has signed in on this page; the trainer's account was used over the API only.
  await page.goto(`/users/${username}?sharedWorkoutId=${id}`);
  await expect(shown(page.getByText('1 / 2'))).toBeVisible();
  await back(page);
  await expect(title(page, `@${username}`)).toBeVisible();
  // A player that opened a second time would do so shortly after the return. The checks below
  // would pass at once, so the test gives it a second to happen first.
  await page.waitForTimeout(1000);
  // The $ demands that sharedWorkoutId is gone from the address; otherwise a reload would carry it
  // again.
  await expect(page).toHaveURL(new RegExp(`/users/${username}$`));
  // The page lies there once: behind it is where the app begins.
  await back(page);
  await expect(title(page, `@${username}`)).toBeHidden();

  const exercise = await trainer.send('POST', '/api/exercises/', { name: newName('Sled push') });
  await page.goto(`/users/${username}?sharedExerciseId=${exercise.id}`);
  await expect(shown(page.getByText('Add to Last Workout'))).toBeVisible();
  // Goes back by the browser this time, which must lead to the profile just as the app's button
  // did for a workout.
  await page.goBack();
  await expect(title(page, `@${username}`)).toBeVisible();
  await page.waitForTimeout(500);
  await expect(page).toHaveURL(new RegExp(`/users/${username}$`));
});

test('a list of ten thousand followers goes on as it is scrolled, and draws only what is in sight', async ({
  page,
}) => {
  await page.route(/\/api\/users\/mia\/followers\//, (route) => {
    const url = new URL(route.request().url());
    // Without the parameter get gives null and Number makes it 0, so the first request starts at
    // runner0.
    const from = Number(url.searchParams.get('from'));
    const results = Array.from({ length: 20 }, (_, index) => ({ id: from + index, username: `runner${from + index}` }));
    // Read first and then moved on by 20 for the next address. The page from 9960 still points to
    // 9980; the one from 9980 ends the list with null, after runner9999.
    url.searchParams.set('from', String(from + 20));
    return route.fulfill({ json: { results, next: from < 9_980 ? url.href : null, count: 10_000 } });
  });
  await page.goto('/users/mia/followers');
  await expect(shown(page.getByText('@runner0 ·'))).toBeVisible();
  await page.mouse.move(200, 500);
  // Finds runner200 to runner299, so with 20 to an answer at least eleven pages must have been
  // loaded by then.
  await scrollTo(page, shown(page.getByText(/@runner2\d\d ·/)).first());
  // More than 200 followers are loaded at this point, so fewer than 60 links means that rows out
  // of sight were taken away again.
  expect(await page.getByRole('link', { name: /@runner/ }).count()).toBeLessThan(60);
});
