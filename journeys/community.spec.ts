/*
 * Checks two things that follow from what people do: a comment leads to a notification, and a
 * finished workout to a place in the league. Other people's actions and the preparations go
 * through the API, while the page shows the outcome. Both tests look at the state before the event
 * as well, so that the change can't have been there from the start.
 */
import { signIn } from './support/people';
import { shown } from './support/screens';
import { expect, strict, test } from './support/test';
import { createTrainer, newName } from './support/workouts';

test('a comment raises the badge, and its notification leads to it', strict, async ({ page, request }) => {
  const [owner, other] = [await createTrainer(request), await createTrainer(request)];
  const { id: exerciseId } = await owner.send('POST', '/api/exercises/', { name: newName('Row') });
  // The clock has to be installed before the page loads, so that the timers of the page run on it.
  await page.clock.install();
  await signIn(page, owner.account);
  await page.goto('/workouts');
  // The exact name leaves no room for a count, so nothing is unread yet.
  await expect(page.getByRole('tab', { name: 'Profile', exact: true })).toBeVisible();

  const body = 'Straight back!';
  await other.send('POST', '/api/comments/', { targetType: 'exercise', targetId: exerciseId, body });
  // A minute passes at once for the page, and the badge is brought up to date without a real wait.
  await page.clock.fastForward('01:00');
  await expect(page.getByRole('tab', { name: 'Profile, 1 unread' })).toBeVisible();

  await page.goto('/notifications');
  await shown(page.getByRole('button', { name: 'commented on your exercise' })).click();
  // The text's parent carries the border, whose colour marks the comment that the notification is
  // about.
  const bubble = page.getByRole('dialog').getByText(body).locator('..');
  await expect(bubble).toHaveCSS('border-top-color', 'rgb(200, 255, 0)');

  await page.goto('/workouts');
  await expect(page.getByRole('tab', { name: 'Profile', exact: true })).toBeVisible();
});

test('a finished workout gives a seat in the league', async ({ page, request }) => {
  const { account, makeWorkout, send } = await createTrainer(request);
  const { id, items, player } = await makeWorkout('Legs', 'Back Squat');
  const [squat] = await items();
  // The workout was made with one exercise, so its first item exists.
  await send('PATCH', `/api/workouts/${id}/exercise-items/${squat!.id}/`, { sets: 1, reps: 10, weight_kg: 40 });
  await signIn(page, account);
  await page.goto('/leagues');
  await expect(page.getByText('Your league starts with you')).toBeVisible();

  await page.goto(player);
  await shown(page.getByRole('button', { name: 'Finish workout' })).click();
  // `me` is null until there is a seat. Asking the server first keeps the league page from being
  // opened too early.
  await expect.poll(async () => (await send('GET', '/api/leagues/me/')).me).not.toBeNull();

  await page.goto('/leagues');
  await expect(page.getByText('You', { exact: true })).toBeVisible();
  await page.getByRole('button', { name: /tap for the math/ }).click();
  await expect(page.getByRole('dialog').getByText('Showed up today')).toBeVisible();
});
