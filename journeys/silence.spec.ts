import { signIn } from './support/people';
import { shown } from './support/screens';
import { expect, test } from './support/test';

/** Each main screen, and a text or a button that stands on it once its second try is answered. */
const SCREENS: [string, string | RegExp][] = [
  ['/home', 'NUTRITION TODAY'],
  ['/workouts/live_feed', 'Like'],
  ['/workouts/workouts_list', 'Log Workout'],
  ['/running', 'Easy Run'],
  ['/nutrition', 'remaining'],
  ['/wellness', "TODAY'S CALL"],
  ['/notifications', /started following you/],
  ['/users/ben', '@ben'],
];

test('a request that is never answered leaves a way on, on every main screen', async ({ page, expectProblem }) => {
  // Eight pages that open at once are slow to get an answer of the browser's database, too.
  expectProblem(/The request ran into its timeout|database does not answer/);
  const context = page.context();
  let isSilent = true;
  await context.route('**/api/**', (route) => (isSilent ? undefined : route.continue()));
  await signIn(page, 'ana');

  const screens = await Promise.all(
    SCREENS.map(async ([address, content]) => {
      const screen = await context.newPage();
      await screen.goto(address);
      const wayOn = shown(screen.getByRole('button', { name: 'Try again' })).first();
      return { address, wayOn, found: shown(screen.getByText(content).or(screen.getByLabel(content))).first() };
    }),
  );
  // In their own time: a clock that is set forward is a device that slept, which gives its requests another chance.
  for (const { address, wayOn } of screens) await expect(wayOn, address).toBeVisible({ timeout: 60_000 });
  isSilent = false;
  for (const { wayOn } of screens) await wayOn.click();
  for (const { address, found } of screens) await expect(found, address).toBeVisible({ timeout: 60_000 });
});
