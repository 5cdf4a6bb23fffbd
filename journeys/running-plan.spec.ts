/*
 * Sets up training plans, by the questions in the page or over the API, and then changes them. The
 * first test answers the questions with steps back and a reload in between; the other two start
 * from a finished plan, choose another race or goal, and compare what the plan shows before and
 * after. Locators such as the race buttons are kept and used again, since they look at the page
 * anew each time.
 */
import type { Page } from '@playwright/test';

import { signIn } from './support/people';
import { shown } from './support/screens';
import { expect, strict, test } from './support/test';
import { createTrainer } from './support/workouts';

const button = (page: Page, name: string | RegExp) => shown(page.getByRole('button', { name }));
const text = (page: Page, words: string | RegExp) => shown(page.getByText(words));
/**
 * Exact, as a loose match would take any tab with 'plan' somewhere in its name.
 */
const showPlan = (page: Page) => shown(page.getByRole('tab', { name: 'Plan', exact: true })).click();

test('somebody new answers five questions and has a first week', strict, async ({ page, request }) => {
  const { account } = await createTrainer(request);
  await signIn(page, account);
  await page.goto('/home');
  await page.getByRole('tab', { name: 'Running' }).click();
  await button(page, /Start a training plan/).click();

  const goOn = () => button(page, 'Continue').click();
  await shown(page.getByRole('radio', { name: /Train for a race/ })).click();
  // Choosing the kind of goal isn't enough; a race has to be picked before the first question
  // counts as answered.
  await expect(button(page, 'Continue')).toBeDisabled();
  await button(page, 'Switzerland').click();
  await button(page, /Lakeside Marathon/).click();
  // Of its three distances, the one that it is called after.
  await expect(button(page, /^Marathon$/)).toHaveAttribute('aria-pressed', 'true');
  // Anchored at both ends, so that only the distance matches and not a race with the word in its
  // name.
  await button(page, /^Half$/).click();
  await goOn();
  await button(page, /^Beginner$/).click();
  await goOn();
  await expect(text(page, 'WHICH DAYS CAN YOU RUN?')).toBeVisible();
  // Two steps back by the browser, each expected to show the earlier answer still pressed. The two
  // calls of goOn below then return to the days without choosing anything again.
  await page.goBack();
  await expect(button(page, /^Beginner$/)).toHaveAttribute('aria-pressed', 'true');
  await page.goBack();
  await expect(button(page, /Lakeside Marathon/)).toHaveAttribute('aria-pressed', 'true');
  await goOn();
  await goOn();
  await shown(page.getByRole('radio', { name: /I'll pick my days/ })).click();
  // Nothing confirms these days before the reload, so they must be stored as they are pressed. The
  // line about 'Tue, Thu, Sun' further down shows whether they were.
  for (const day of ['Tue', 'Thu', 'Sun']) await button(page, day).click();
  // A call comes, and the phone closes the page.
  await page.reload();
  await goOn();
  // Exactly one radio may be checked here, since the expectation fails on several matches. The
  // recommended one is chosen beforehand, so going on needs no press.
  await expect(shown(page.getByRole('radio', { checked: true }))).toContainText('RECOMMENDED');
  await goOn();
  await expect(text(page, 'Sessions only on Tue, Thu, Sun.')).toBeVisible();
  await button(page, /Generate my plan/).click();

  await expect(text(page, / weeks to go/)).toBeVisible();
  await expect(shown(page.getByRole('tab', { name: 'Running' }))).toBeVisible();
  await showPlan(page);
  await expect(text(page, /^This week/)).toBeVisible();
  await expect(button(page, /^Lakeside Marathon/)).toContainText('A-RACE');
});

test('another A-race makes another plan, and the last change can be undone', async ({ page, request }) => {
  const { account, send } = await createTrainer(request);
  const { events } = await send('GET', '/api/running/plan/events/?country=Switzerland');
  // The first ten characters are the date, as in 2026-05-03, taken in UTC and not in the browser's
  // own zone.
  const day = new Date().toISOString().slice(0, 10);
  // Needs two events with a 10 km distance. The second has to be held later than the first,
  // because its plan is expected to have more weeks.
  const [first, second] = events.filter((event: { distancesM: number[] }) => event.distancesM.includes(10_000));
  for (const { id } of [first, second]) {
    await send('POST', '/api/running/plan/races/', { event_id: id, distance_m: 10_000, client_date: day });
  }
  // The date of the first event ties the plan to it, so that one starts as the A-race although
  // both are entered.
  const goal = { goal_type: 'race', race_distance_m: 10_000, race_date: first.date, client_date: day };
  await send('POST', '/api/running/plan/setup/', goal);
  await signIn(page, account);
  await page.goto('/running');
  await showPlan(page);
  const race = ({ name }: { name: string }) => button(page, new RegExp(`^${name}`));
  await expect(race(first)).toContainText('A-RACE');
  const outlook = text(page, /^Week \d+ · /);
  // count() doesn't wait, so this line makes sure that the weeks are drawn before they are
  // counted.
  await expect(outlook).not.toHaveCount(0);
  const weeks = await outlook.count();

  // Pressing a race only proposes it; the plan changes once 'Rebuild plan' is pressed.
  await race(second).click();
  await button(page, 'Rebuild plan').click();
  await expect(race(second)).toContainText('A-RACE');
  await expect(race(first)).toContainText('Make A-race');
  // The weeks ahead lead to the other race now.
  await expect.poll(() => outlook.count()).toBeGreaterThan(weeks);

  await button(page, 'Edit plan').click();
  await button(page, 'Undo last change').click();
  await expect(race(first)).toContainText('A-RACE');
  // The same number as before the change, so undoing has to bring back the weeks and not just the
  // label of the race.
  await expect.poll(() => outlook.count()).toBe(weeks);

  await button(page, 'Edit plan').click();
  await button(page, 'Turn off plan').click();
  // Exact, and therefore not through the button helper: 'Turn off' would also find 'Turn off
  // plan'.
  await page.getByRole('button', { name: 'Turn off', exact: true }).click();
  await button(page, /Bring my plan back/).click();
  // The plan that comes back is the one that was turned off, with the same race at its head.
  await expect(race(first)).toContainText('A-RACE');
});

test('whoever runs out of weeks hears how far they get, and a shorter race is within reach', async ({
  page,
  request,
}) => {
  const { account, send } = await createTrainer(request);
  // A day has 86,400,000 ms, so dayIn(40) on 2026-05-03 gives 2026-06-12, and dayIn(0) gives the
  // day itself.
  const dayIn = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10);
  // Forty days are less than six weeks, too few for a beginner to build up to a half marathon,
  // which is what brings out the note.
  await send('POST', '/api/running/plan/setup/', {
    goal_type: 'race',
    race_distance_m: 21_097,
    race_date: dayIn(40),
    ability: 'beginner',
    client_date: dayIn(0),
  });
  await signIn(page, account);
  await page.goto('/running');
  await showPlan(page);
  // The number may be any, as the distance within reach is worked out elsewhere. The same locator
  // serves below to see the note gone.
  const note = text(page, /^Even if you run everything from now on, your longest run will be [\d.]+ km: /);
  await expect(note).toBeVisible();

  await button(page, 'Edit plan').click();
  await shown(page.getByRole('radio', { name: /^5K/ })).click();
  await button(page, 'Start training').click();
  // Comes before the check on the note, which would otherwise pass while the new plan is still on
  // its way and nothing is drawn.
  await expect(text(page, 'This week')).toBeVisible();
  await expect(note).toBeHidden();
});
