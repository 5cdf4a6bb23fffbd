/*
 * Follows a coach and a client from the first request to a workout that can be played. Each has a
 * new account and a browser context of their own, and the test goes back and forth between the two
 * pages. The order is that of the agreement: coach mode, request, approval, plan, assignment. Each
 * step needs what the other side did before it, so the test waits for the visible result before it
 * changes pages.
 */
import { createAccount, signIn } from './support/people';
import { shown } from './support/screens';
import { expect, strict, test } from './support/test';

const HUB = '/profile/coaching';

test('a client trains by the plan that their coach writes', strict, async ({ browser, page, request }) => {
  // The accounts are made one after the other, since the second `await` starts only when the first
  // is done.
  const [coach, client] = [await createAccount(request), await createAccount(request)];
  const clientPage = await (await browser.newContext()).newPage();
  await signIn(page, coach);
  await signIn(clientPage, client);

  await page.goto(HUB);
  await page.getByRole('button', { name: 'Enable Coach Mode' }).click();
  await expect(page.getByText('No active clients yet')).toBeVisible();

  await clientPage.goto(HUB);
  await clientPage.getByLabel('Search trainer by @username').fill(`@${coach.username}`);
  await clientPage.getByRole('button', { name: /^Request/ }).click();
  await expect(clientPage.getByText('Request sent!')).toBeVisible();
  await clientPage.getByRole('button', { name: 'OK' }).click();
  await expect(clientPage.getByText('○ Pending approval')).toBeVisible();

  // The request came after this page was loaded, and the reload brings it in.
  await page.reload();
  await page.getByRole('button', { name: `Accept @${client.username}` }).click();
  await page.getByRole('button', { name: `Assign Plan to @${client.username}` }).click();
  await page.getByRole('button', { name: 'New Plan' }).click();
  await page.getByLabel('Plan name').fill('Base Strength');
  await page.getByRole('button', { name: 'Create & Build' }).click();
  await page.getByRole('button', { name: 'Add Training Day' }).click();
  await page.getByLabel(/^Day name/).fill('Legs after your run');
  await page.getByRole('button', { name: 'Add Day' }).click();
  await page.getByRole('button', { name: /Legs after your run/ }).click();
  await page.getByRole('button', { name: 'Add Exercise' }).click();
  await page.getByLabel('Search by name or muscle group...').fill('squat');
  // The search may find several kinds of squat. Any will do, as the client's page is later
  // searched for the same word only.
  await page.getByRole('button', { name: /squat/i }).first().click();
  // The comma is read as a decimal point: 12,5 becomes 12.5 kg.
  await page.getByLabel('Weight (kg)').fill('12,5');
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  await expect(page.getByText('12.5 kg')).toBeVisible();
  // The plan stands in the place of the list, so that is where a step back leads.
  await page.goBack();
  await page.getByRole('button', { name: 'Assign Base Strength' }).click();
  await page.getByRole('button', { name: 'Assign', exact: true }).click();
  // The end of the pattern matters: the address must stop at the hub, with no plan behind it.
  await expect(page).toHaveURL(new RegExp(`${HUB}$`));

  await clientPage.goto('/profile/my_plan');
  await expect(clientPage.getByText('Base Strength')).toBeVisible();
  await clientPage.goto('/workouts/workouts_list');
  // The training day of the plan has become a workout in the client's list, under the name the
  // coach gave it.
  await shown(clientPage.getByRole('button', { name: 'Log Workout Legs after your run' })).click();
  await expect(clientPage).toHaveURL(/\/workouts\/\d+\/play/);
  await expect(shown(clientPage.getByText(/squat/i)).first()).toBeVisible();
  // This context was opened by hand, so the test closes it, and its page goes with it.
  await clientPage.context().close();
});
