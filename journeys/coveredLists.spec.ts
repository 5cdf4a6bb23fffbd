/*
 * Answers the request for the list from a stub whose length hangs on the shared variable count,
 * and lowers that from 60 to 3 while the player covers the list. Going back then has to show the
 * top of the short list, although the old scroll position lay near Lift 43.
 */
import { signIn } from './support/people';
import { scrollTo, shown } from './support/screens';
import { expect, test } from './support/test';

test('a list that got shorter behind another screen opens again', async ({ page, expectProblem }) => {
  expectProblem(/404/);
  let count = 60;
  await page.route('**/api/exercises/?*mine=true*', (route) => {
    // One that is being processed makes the list look after it, also while it is covered.
    const item = (index: number) => ({
      id: index,
      name: `Lift ${index}`,
      processingStatus: index === 1 ? 'processing' : 'ready',
    });
    return route.fulfill({ json: Array.from({ length: count }, (_, index) => item(index + 1)) });
  });
  const card = (name: string) => shown(page.getByRole('button', { name, exact: true }));
  await signIn(page, 'ana');
  await page.goto('/workouts/exercises_tab');
  await card('Lift 2').hover();
  await scrollTo(page, card('Lift 43'));
  await card('Lift 43').click();
  await expect(page).toHaveURL(/\/player\/single/);

  // The handler reads count when a request comes, so the next answer has three items. Waiting for
  // an answer lets the covered list shrink before the way back.
  count = 3;
  await page.waitForResponse('**/api/exercises/?*mine=true*');
  await page.goBack();
  await expect(card('Lift 2')).toBeInViewport();
  await expect(card('Lift 43')).toHaveCount(0);
});
