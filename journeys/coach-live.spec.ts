/*
 * Plays a coach's live session from the first set to the end, once with a client watching on a
 * second phone and once without reception. The first test acts on the coach's page and reads the
 * result on the client's, which it wakes before looking. The second one collects the changes the
 * server receives, makes them all offline, and then compares the list with what was pressed. Both
 * rely on order: what the page needs must be loaded before the connection goes, and a reload has
 * to wait for the queue.
 */
import type { Page } from '@playwright/test';

import { createCoach, followChanges } from './support/coaching';
import { signIn } from './support/people';
import { shown, waitUntilAnswered, waitUntilKept, waitUntilQueued } from './support/screens';
import { expect, test } from './support/test';

/** What it shows is then as new as can be, without waiting for the next poll. */
const takeOutOfPocket = (page: Page) => page.evaluate(() => void document.dispatchEvent(new Event('visibilitychange')));

test('a session lives on two phones, with undo, restart and end', async ({ page: coach, browser, baseURL }) => {
  await signIn(coach, 'coach');
  await coach.goto('/profile/sessions');
  await shown(coach.getByRole('button', { name: 'Go Live' }))
    .first()
    .click();
  await expect(coach.getByText('Live', { exact: true })).toBeVisible();

  // A context has its own storage and cookies, so the client can be signed in beside the coach.
  const pocket = await browser.newContext({ baseURL, serviceWorkers: 'block' });
  const client = await pocket.newPage();
  await signIn(client, 'ana');
  // The coach's address now names the live session, and the client opens the same path.
  await client.goto(new URL(coach.url()).pathname);
  await expect(client.getByText('@coach')).toBeVisible();
  // The client only watches: there is nothing to check off.
  await expect(client.getByRole('checkbox')).toHaveCount(0);

  const first = coach.getByRole('checkbox', { name: /Tempo Squat set 1/ });
  await coach.getByRole('button', { name: 'Increase Tempo Squat set 1 reps' }).click();
  // Two quick taps count as one, so the set ends up checked. The single click further down, after
  // a pause, does take it back.
  await first.dblclick();
  await expect(first).toBeChecked();
  await expect(coach.getByRole('timer', { name: /^Rest/ })).toBeVisible();
  await takeOutOfPocket(client);
  // The 9 is the number of reps after the coach's press, so it shows that the changed value
  // arrived, not just the plan.
  await expect(client.getByText(/^9 × /)).toBeVisible();
  await expect(client.getByRole('timer', { name: /^Rest/ })).toBeVisible();

  await first.click();
  await expect(first).not.toBeChecked();
  await takeOutOfPocket(client);
  await expect(client.getByText(/^9 × /)).toBeHidden();
  await expect(client.getByRole('timer', { name: /^Rest/ })).toBeHidden();

  // Checked once more, so that the restart has something to clear.
  await first.click();
  await expect(first).toBeChecked();
  await coach.getByRole('button', { name: 'Restart' }).click();
  await coach.getByRole('dialog').getByRole('button', { name: 'Restart' }).click();
  await expect(first).not.toBeChecked();

  await first.click();
  await expect(first).toBeChecked();
  await coach.getByRole('button', { name: 'End Session' }).click();
  await coach.getByRole('dialog').getByRole('button', { name: 'End Session' }).click();
  await takeOutOfPocket(client);
  for (const phone of [coach, client]) {
    await expect(phone.getByText('Session completed')).toBeVisible();
    // One set was checked after the restart, and those from before it don't count. The number
    // stands in the same parent as its caption.
    await expect(phone.getByText('Sets done').locator('..')).toHaveText(/^1/);
  }
  await client.goto('/progress');
  await expect(shown(client.getByRole('button', { name: /^Tempo Squat.*last today/ }))).toBeVisible();
  await pocket.close();
});

test(
  "a coach's session lived without reception from its first set to 'End Session', then online: each set once",
  { tag: '@device' },
  async ({ page, context, request, expectProblem }) => {
    expectProblem(/ERR_INTERNET_DISCONNECTED|Network Error/);
    const press = (name: string) => shown(page.getByRole('button', { name, exact: true })).click();
    const check = (set: string) => shown(page.getByRole('checkbox', { name: `Complete ${set}`, exact: true })).click();
    // The Swedish locale writes a date as year-month-day, and in the browser's own time zone,
    // whereas an ISO string would give the day in UTC.
    const today = await page.evaluate(() => new Date().toLocaleDateString('sv'));
    const exercises = ['Squat', 'Row', 'Press', 'Plank'];
    const { coach, early, late, seenByClient } = await createCoach(request, today, exercises);
    await signIn(page, coach);
    await page.goto('/profile/sessions');
    await expect(shown(page.getByText('6:00 PM'))).toBeVisible();
    // Both waits belong before the connection is cut: whatever the page has not received by then
    // can't be had offline.
    await waitUntilKept(page);
    await waitUntilAnswered(page, '/api/coaching/sessions/', '/api/coaching/exercises/search/');
    const received = await followChanges(page);

    await context.setOffline(true);
    // The last button belongs to the later session, which is why the first change expected below
    // is one of `late`.
    await shown(page.getByRole('button', { name: 'Go Live' }))
      .last()
      .click();
    await press('Increase Squat set 1 weight');
    // The second tap of two doesn't take it back.
    await shown(page.getByRole('checkbox', { name: 'Complete Squat set 1' })).dblclick();
    await expect(page.getByRole('timer', { name: /^Rest/ })).toBeVisible();
    await check('Squat set 2');
    await shown(page.getByRole('checkbox', { name: 'Undo Squat set 2' })).click();
    await press('Decrease Squat set 2 reps');
    await check('Squat set 2');
    for (const name of exercises.slice(1)) await check(`${name} set 1`);
    await press('Add exercise');
    await press('Tempo Squat');
    await check('Tempo Squat set 1');
    // The newest change has to be in the queue before the reload, or the page could go without it.
    await waitUntilQueued(page, 'Tempo Squat');

    await page.reload();
    // Two sets of Squat, one each of Row, Press and Plank, and one of the added Tempo Squat make
    // 6.
    await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(6);
    await check('Tempo Squat set 2');
    await press('End Session');
    await page.getByRole('dialog').getByRole('button', { name: 'End Session' }).click();
    await expect(page.getByText('Session completed')).toBeVisible();

    // The next client is already there.
    await page.goto('/profile/sessions');
    // The ended session offers no start any more, so the only button left is that of the early
    // one.
    await expect(shown(page.getByRole('button', { name: 'Go Live' }))).toHaveCount(1);
    await press('Go Live');
    await expect(page.getByText('Live', { exact: true })).toBeVisible();
    expect(received).toEqual([]);

    await context.setOffline(false);
    // Going live with the early session was the last change made, so once it shows, those before
    // it should have arrived, too.
    await expect.poll(async () => (await seenByClient(early)).status).toBe('live');
    const set = `POST ${late}exercises/sets/ set_number reps_actual weight_kg_actual is_completed happened_at`;
    const added = `POST ${late}exercises/ session exercise sets reps rest_sec weight_kg order`;
    const status = (session: string) => `PATCH ${session} status happened_at`;
    // Squat set 1 goes out once despite the double tap, and set 2 three times: done, undone, done
    // again. With Row, Press and Plank that makes 7. The added exercise must come before its own
    // two sets. Changing weight or reps sends nothing by itself.
    expect(received).toEqual([
      status(late),
      ...Array.from({ length: 7 }, () => set),
      added,
      set,
      set,
      status(late),
      status(early),
    ]);
    const done = (...reps: number[]) => reps.map((repsActual) => ({ repsActual, isCompleted: true }));
    // Lists have to match in length here, so a set logged twice would fail. One press took the
    // weight to 2.5 for both sets of Squat, and one took the reps of the second from 10 to 9.
    expect(await seenByClient(late)).toMatchObject({
      status: 'completed',
      exercises: [
        { displayName: 'Squat', loggedSets: [{ weightKgActual: 2.5 }, { repsActual: 9, weightKgActual: 2.5 }] },
        ...exercises.slice(1).map((displayName) => ({ displayName, loggedSets: done(10) })),
        { displayName: 'Tempo Squat', loggedSets: done(10, 10) },
      ],
    });
  },
);
