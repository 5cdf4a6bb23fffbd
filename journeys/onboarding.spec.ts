/*
 * Takes one new member from registration through nine steps of questions to an app with only the
 * chosen sport. On the way, an answer gets lost, the app is reopened twice in the middle of
 * something, and saving fails once. Each time the journey has to go on from where it stood.
 */
import { shown } from './support/screens';
import { expect, test } from './support/test';

test('a new member answers some questions, and finds the app arranged around them', async ({ page, expectProblem }) => {
  await page.goto('/auth/register');
  await page.getByLabel('Email').fill('noor@example.com');
  await page.getByRole('checkbox').click();
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByLabel('Username').fill('noor_runs');
  await page.getByLabel('Password', { exact: true }).fill('long enough');
  await page.getByLabel('Confirm password').fill('long enough');
  // The account is made, and nobody hears of it. The app tries again, and not every server knows that.
  expectProblem(/ERR_FAILED|status of 400 .*\/signup\/email\/complete/);
  const complete = '**/api/auth/signup/email/complete/';
  // The server creates the account before the answer is dropped. The route serves one request
  // only, so the repetition gets through.
  await page.route(complete, (route) => route.fetch().then(() => route.abort()), { times: 1 });
  await page.getByRole('button', { name: 'Create account' }).click();

  const goOn = () => shown(page.getByRole('button', { name: 'Continue' })).click();
  const atStep = (step: number) => expect(page.getByRole('progressbar', { name: `Step ${step} of 9` })).toBeVisible();
  await atStep(1);
  await page.getByRole('checkbox', { name: /^Running/ }).click();
  await goOn();
  await goOn();
  await page.getByLabel('First name').fill('Noor');
  // They close the app, and open it again later.
  await page.goto('/');
  await atStep(3);
  // The name was typed but never confirmed with Continue, so the draft itself must have been kept.
  await expect(page.getByLabel('First name')).toHaveValue('Noor');
  await goOn();
  // Below the minimum of 10, so the step stays and the next Continue repeats it.
  await page.getByLabel('Age', { exact: true }).fill('9');
  await goOn();
  await expect(page.getByRole('alert')).toHaveText('Age must be a whole number between 10 and 100.');
  await page.getByLabel('Age', { exact: true }).fill('29');
  await goOn();
  await goOn();
  await page.getByRole('radio', { name: /^No thanks/ }).click();
  await goOn();
  await goOn();
  await goOn();
  // Continue was accepted six times since step 3, and the refused age doesn't count: 3 + 6 = 9.
  await atStep(9);
  await expect(page.getByText("You're all set, Noor!")).toBeVisible();

  expectProblem(/503|Failed to update profile/);
  const refuse = { times: 1 };
  // The body is no JSON, so the app can't take a message from it and has to show a general one.
  // The second press reaches the server.
  await page.route('**/api/me/', (route) => route.fulfill({ status: 503, body: '<html>' }), refuse);
  const save = page.getByRole('button', { name: 'Build my plan' });
  await save.click();
  await expect(page.getByRole('alert')).toHaveText('Server error. Please try again.');
  await save.click();

  await expect(page).toHaveURL(/\/running\/setup-wizard\?from=signup/);
  await page.getByRole('button', { name: 'Later' }).click();
  await expect(page.getByRole('img', { name: 'Page 1 of 6' })).toBeVisible();
  await page.getByRole('button', { name: 'Next' }).click();
  await expect(page.getByRole('img', { name: 'Page 2 of 6' })).toBeVisible();
  await page.goto('/');
  await expect(page.getByRole('img', { name: 'Page 2 of 6' })).toBeVisible();
  await page.getByRole('button', { name: 'Skip' }).click();
  await expect(page).toHaveURL(/\/workouts\/live_feed/);
  await page.goto('/');
  await expect(page.getByRole('tab', { name: /^Running/ })).toBeVisible();
  // Running was the only sport ticked in the first step, so there is no tab for strength.
  await expect(page.getByRole('tab', { name: /^Strength/ })).toHaveCount(0);
});
