import type { APIRequestContext, Page } from '@playwright/test';

import { createAccount, signIn } from './support/people';
import { shown, waitUntilKept, waitUntilQueued } from './support/screens';
import { expect, test } from './support/test';

const NO_CONNECTION = /ERR_INTERNET_DISCONNECTED|Network Error/;

/** A coach who meets a client twice today, the second time with two exercises. */
async function createCoach(request: APIRequestContext, today: string) {
  const [coach, client] = [await createAccount(request), await createAccount(request)];
  const sendAs =
    ({ access }: { access: string }) =>
    async (method: string, path: string, data?: object) => {
      const answer = await request.fetch(`/api/coaching/${path}`, {
        method,
        data,
        headers: { Authorization: `Bearer ${access}` },
      });
      expect(answer.ok()).toBe(true);
      return answer.json();
    };
  const send = sendAs(coach);
  await send('POST', 'profile/');
  await sendAs(client)('POST', 'link-by-username/', { coach_username: coach.username });
  const [{ linkId, client: person }] = await send('GET', 'clients/');
  await send('PATCH', `link/${linkId}/`, { action: 'accept' });

  const book = (time: string) =>
    send('POST', 'sessions/', {
      client: person.id,
      scheduled_at: `${today}T${time}:00`,
      duration_minutes: 60,
      session_type: 'strength',
    });
  const [early, late] = [await book('09:00'), await book('18:00')];
  for (const name_override of ['Squat', 'Plank']) {
    await send('POST', `sessions/${late.id}/exercises/`, { session: late.id, name_override });
  }
  return {
    coach,
    early: `sessions/${early.id}/`,
    late: `sessions/${late.id}/`,
    sessions: () => send('GET', 'sessions/'),
  };
}

/** What reaches the server of the coach's changes, in its order. */
async function followChanges(page: Page) {
  const received: string[] = [];
  await page.context().route('**/api/coaching/sessions/**', async (route) => {
    const sent = route.request();
    if (sent.method() !== 'GET') {
      const about = sent
        .url()
        .split('/api/coaching/')[1]!
        .replace(/exercises\/\d+/, 'exercises');
      received.push([sent.method(), about, ...Object.keys(sent.postDataJSON() ?? {})].join(' '));
    }
    await route.fallback();
  });
  return received;
}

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
    const { coach, early, late, sessions } = await createCoach(request, today);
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
    await page.getByLabel('WEIGHT (kg, optional)').fill('12,5');
    await press('Save Exercise');
    await expect(page.getByText('3 sets ×10 @12.5 kg · 60s rest')).toBeVisible();
    await press('Delete session');
    await press('Delete');
    await expect(page.getByText('9:00 AM')).toHaveCount(0);
    await waitUntilQueued(page, 'coaching.session.delete');

    await page.reload();
    await expect(shown(page.getByText('6:00 PM'))).toBeVisible();
    await expect(page.getByText('9:00 AM')).toHaveCount(0);
    expect(received).toEqual([]);

    await context.setOffline(false);
    await expect.poll(() => received).toHaveLength(4);
    await expect(page.getByRole('status')).toHaveCount(0);
    expect(received).toEqual([
      `PATCH ${late} status`,
      `DELETE ${late}exercises/`,
      `PATCH ${late}exercises/ name_override sets reps duration_sec rest_sec weight_kg coach_notes`,
      `DELETE ${early}`,
    ]);
    expect(await sessions()).toMatchObject([
      { status: 'completed', exercises: [{ displayName: 'Plank', weightKg: 12.5 }] },
    ]);
  },
);
