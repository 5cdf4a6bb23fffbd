/*
 * Prepares a coach's day through the service and listens to what the app then changes in it.
 * `createCoach` makes two new accounts, links them and books the sessions; the paths it returns
 * begin after `/api/coaching/`, the same form in which `followChanges` notes its requests.
 */
import { expect, type APIRequestContext, type Page } from '@playwright/test';

import { createAccount } from './people';

/** A coach who meets a client twice today, the second time with exercises. */
export async function createCoach(request: APIRequestContext, today: string, exercises: readonly string[]) {
  const [coach, client] = [await createAccount(request), await createAccount(request)];
  // Takes the account first and the request second, so that coach and client share the same code.
  // An answer that is not ok fails the test right here.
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
  // The client's request is the only link of this new coach, so the first entry is the right one.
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
  // One after the other, so that the exercises are created in the order given.
  for (const name_override of exercises) {
    await send('POST', `sessions/${late.id}/exercises/`, { session: late.id, name_override });
  }
  return {
    coach,
    early: `sessions/${early.id}/`,
    late: `sessions/${late.id}/`,
    sessions: () => send('GET', 'sessions/'),
    /** A session as the client sees it. */
    seenByClient: (session: string) => sendAs(client)('GET', `${session}live/`),
  };
}

/** What reaches the server of the coach's changes, in its order. */
export async function followChanges(page: Page) {
  // The list keeps growing after it is returned, so a test can poll it.
  const received: string[] = [];
  await page.context().route('**/api/coaching/sessions/**', async (route) => {
    const sent = route.request();
    if (sent.method() !== 'GET') {
      // A PATCH of `sessions/7/exercises/12/` with `{ reps: 8 }` is noted as "PATCH
      // sessions/7/exercises/ reps": the exercise's number and the values are left out.
      const about = sent
        .url()
        .split('/api/coaching/')[1]!
        .replace(/exercises\/\d+/, 'exercises');
      received.push([sent.method(), about, ...Object.keys(sent.postDataJSON() ?? {})].join(' '));
    }
    // Passes the request on to routes set earlier, or else to the server.
    await route.fallback();
  });
  return received;
}
