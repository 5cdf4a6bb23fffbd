/*
 * Plays a phone with health records by answering the app's requests for them, and checks whose
 * account the records end up in. The answers belong to the page and not to a user, so they outlast
 * the sign-out. The first account imports three runs, and the second, on the same page, must find
 * its switch off and its runs empty.
 */
import type { Page } from '@playwright/test';

import { signIn, signInByForm, signOut } from './support/people';
import { shown } from './support/screens';
import { expect, test } from './support/test';
import { createTrainer } from './support/workouts';

const PHONE = '**/api/demo/health-connect/';
const DAY_MS = 24 * 60 * 60 * 1000;

/** A run of 5 km and the night before it, so many days ago. */
function dayOnWatch(days: number) {
  // Counts hours from the moment that lies so many days back. For 2 days the run lasts from 48 to
  // 47.5 hours ago, and the sleep from 57 to 49 hours ago.
  const at = (hours: number) => new Date(Date.now() - days * DAY_MS + hours * 60 * 60 * 1000).toISOString();
  const run = { startTime: at(0), endTime: at(0.5), metadata: { id: `run-${days}`, dataOrigin: 'com.example.watch' } };
  return {
    ExerciseSession: { ...run, exerciseType: 56, exerciseRoute: { type: 'NO_DATA', route: [] } },
    Distance: { ...run, distance: { inMeters: 5000 } },
    SleepSession: { startTime: at(-9), endTime: at(-1) },
  };
}

/** One phone with one watch, whoever is signed in. */
async function playWatch(page: Page, days: readonly number[]): Promise<void> {
  const records = Object.fromEntries(
    (['ExerciseSession', 'Distance', 'SleepSession'] as const).map((type) => [
      type,
      days.map((day) => dayOnWatch(day)[type]),
    ]),
  );
  // Shared by both routes below: what the app asks for is stored here, and the next status answer
  // reports it as granted.
  let granted: object[] = [];
  // The pattern has to match the whole address, so requests for permissions/ don't end up here.
  await page.route(PHONE, (route) => route.fulfill({ json: { sdkStatus: 3, granted, records } }));
  await page.route(`${PHONE}permissions/`, (route) => {
    granted = route.request().postDataJSON().permissions;
    return route.fulfill({ json: { granted } });
  });
}

test("a watch's history reaches the account that asks for it, and not the next one", async ({ page, request }) => {
  const first = await createTrainer(request);
  const next = await createTrainer(request);
  // A year back, so that the run of 200 days ago is counted too.
  const runsOf = async ({ send }: typeof first) => (await send('GET', '/api/running/runs/?days=365')) as object[];
  const syncSwitch = shown(page.getByRole('switch', { name: 'Sync from Health Connect' }));

  await playWatch(page, [2, 5, 200]);
  await signIn(page, first.account);
  await page.goto('/profile/appsettings?section=health');
  await syncSwitch.click();
  await shown(page.getByRole('button', { name: 'Allow', exact: true })).click();
  await expect(page.getByText(/^Imported 3 runs from your history/)).toBeVisible();
  expect(await runsOf(first)).toHaveLength(3);

  await signOut(page);
  await signInByForm(page, next.account);
  await page.goto('/profile/appsettings?section=health');
  // The phone still reports its permissions as granted, so only the account can make the
  // difference here.
  await expect(syncSwitch).not.toBeChecked();
  expect(await runsOf(next)).toEqual([]);
});
