/*
 * Changes a coach's schedule while offline, reloads the page, and compares what the server
 * receives afterwards with what was pressed. Two sessions take part: the late one is completed and
 * its exercises edited, the early one is deleted. The changes are first seen on the page, then in
 * the queue, then in the list of received requests, and at last in the sessions as the server has
 * them.
 */
import { createCoach, followChanges } from './support/coaching';
import { signIn } from './support/people';
import { shown, waitUntilKept, waitUntilQueued } from './support/screens';
import { expect, test } from './support/test';

const NO_CONNECTION = /ERR_INTERNET_DISCONNECTED|Network Error/;

test(
  'a schedule changed without reception arrives after a restart, each change once and in order',
  { tag: '@device' },
  async ({ page, context, request, expectProblem }) => {
    expectProblem(NO_CONNECTION);
    const press = (name: string) =>
      shown(page.getByRole('button', { name, exact: true }))
        .first()
        .click();
    // The day of the browser, which is where the coach is.
    const today = await page.evaluate(() => new Date().toLocaleDateString('sv'));
    const { coach, early, late, sessions } = await createCoach(request, today, ['Squat', 'Plank']);
    await signIn(page, coach);
    await page.goto('/profile/sessions');
    await expect(shown(page.getByText('9:00 AM'))).toBeVisible();
    await waitUntilKept(page);
    const received = await followChanges(page);

    await context.setOffline(true);
    // The second tap finds other buttons in its place.
    await shown(page.getByRole('button', { name: 'Completed' }))
      .last()
      .dblclick();
    await press('2 exercises');
    await press('Remove Squat');
    await press('Edit Plank');
    // Typed with a comma, as many keyboards offer it. It shows as 12.5 and has to arrive as the
    // number 12.5.
    await page.getByLabel('WEIGHT (kg, optional)').fill('12,5');
    await press('Save Exercise');
    await expect(page.getByText('3 sets ×10 @12.5 kg · 60s rest')).toBeVisible();
    // The helper takes the first button of that name, which belongs to the early session. The next
    // press confirms.
    await press('Delete session');
    await press('Delete');
    await expect(page.getByText('9:00 AM')).toHaveCount(0);
    // The deletion is the last change, so the reload waits until it is queued.
    await waitUntilQueued(page, 'coaching.session.delete');

    await page.reload();
    await expect(shown(page.getByText('6:00 PM'))).toBeVisible();
    await expect(page.getByText('9:00 AM')).toHaveCount(0);
    expect(received).toEqual([]);

    await context.setOffline(false);
    await expect.poll(() => received).toHaveLength(4);
    // The list is compared only after the status message has gone, which gives a repeated change
    // time to turn up.
    await expect(page.getByRole('status')).toHaveCount(0);
    expect(received).toEqual([
      `PATCH ${late} status happened_at`,
      `DELETE ${late}exercises/`,
      `PATCH ${late}exercises/ weight_kg`,
      `DELETE ${early}`,
    ]);
    expect(await sessions()).toMatchObject([
      { status: 'completed', exercises: [{ displayName: 'Plank', weightKg: 12.5 }] },
    ]);
  },
);
