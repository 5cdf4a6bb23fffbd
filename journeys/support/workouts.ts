import type { APIRequestContext, Page } from '@playwright/test';

import { createAccount, type Account } from './people';
import { shown } from './screens';
import { expect } from './test';

interface Item {
  id: string;
  reps: number;
  notes: string;
  exercise: { id: string; name: string };
}

/** Somebody new, with what a test prepares and looks up on the server in their name. */
export async function createTrainer(request: APIRequestContext) {
  const account = await createAccount(request);
  const headers = { Authorization: `Bearer ${account.access}` };
  const send = async (method: string, path: string, data?: object) => {
    const answer = await request.fetch(path, { method, headers, data });
    expect(answer.ok()).toBe(true);
    return answer.json();
  };
  const createExercise = (name: string): Promise<{ id: string }> => send('POST', '/api/exercises/', { name });
  /** One of the demo community's has a film. */
  const findFilmed = async (name: string): Promise<{ id: string } | undefined> => {
    const found = await send('GET', `/api/exercises/suggest/?limit=8&q=${encodeURIComponent(name)}`);
    return found.find((one: { name: string; videoUrl: string | null }) => one.name === name && one.videoUrl);
  };

  return {
    account: account as Account,
    send,
    /** With the demo community's exercises, and new ones for all names that it doesn't know. */
    async makeWorkout(title: string, ...names: string[]) {
      const { id } = await send('POST', '/api/workouts/', { title });
      const path = `/api/workouts/${id}/`;
      const exerciseIds: string[] = [];
      for (const name of names) exerciseIds.push(((await findFilmed(name)) ?? (await createExercise(name))).id);
      if (names.length > 0) await send('POST', `${path}add_exercises/`, { exerciseIds });
      return {
        id: String(id),
        player: `/workouts/${id}/play`,
        items: async (): Promise<Item[]> => (await send('GET', path)).exercises,
      };
    },
  };
}

let given = 0;
/** A name that no other test gives: an exercise with the same one would be offered in its place. */
export const newName = (name: string): string => `${name} ${process.pid}.${++given}`;

/** The workout player's "2 / 3". */
export const position = (page: Page) => shown(page.getByText(/^\d+ \/ \d+$/));

/** After an upload. The service prepares films behind whatever else the machine has to do. */
export const waitForFilm = (page: Page) => expect(page.locator('video')).toHaveCount(1, { timeout: 240_000 });

export async function expectPlaying(page: Page): Promise<void> {
  await expect(page.locator('video')).toHaveCount(1);
  const time = () => page.locator('video').evaluate((film: HTMLVideoElement) => film.currentTime);
  const before = await time();
  await expect.poll(time, { intervals: [100] }).not.toBe(before);
}
