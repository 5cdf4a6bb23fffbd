/** @jest-environment node */
import { useCoachingStore } from '@/coaching/store';
import { startConnectivityTracking } from '@/core/connectivity';
import { localToday } from '@/core/localDate';
import { reloadOutboxForViewer, startOutboxAutoFlush, tryActionAgain, useSocialOutbox } from '@/core/queue/store';
import { server } from '@/native/http/fake';
import type { HttpRequest } from '@/native/http/types';
import { useNutritionStore } from '@/nutrition/store';
import type { RunLogRequest } from '@/running/records';
import { useRunningStore } from '@/running/store';
import { useCommentStore } from '@/social/comments/store';
import { usePublicProfileStore } from '@/social/community/profiles/store';
import { useActivityFeedStore } from '@/social/feed/store';
import { completeWorkout } from '@/workouts/logging/completeAction';

import { json, noAnswer, settle } from './answers';
import { useService } from './useService';

// Keeps the app active for the whole file, so no test depends on its coming back to the front.
jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));
const service = useService('ana', { strict: true });
const waiting = () => useSocialOutbox.getState().entries;
const feed = useActivityFeedStore.getState;
const nutrition = useNutritionStore.getState;
const meal = (name: string, date: string) => ({
  ...{ date, time: null, meal_type: 'lunch', name },
  ...{ calories: 300, protein_g: 10, carbs_g: 50, fat_g: 6 },
});
/**
 * Despite its name it gives no answer but waits until the outbox is empty, pushing failed entries
 * on in each round. After 300 rounds it returns without an error, so the checks that follow must
 * show whether everything arrived.
 */
const isSent = async () => {
  for (let round = 0; waiting().length > 0 && round < 300; round += 1) {
    for (const { id, status } of waiting()) if (status === 'failed') void tryActionAgain(id);
    await settle();
  }
};

/**
 * Filled anew before each test and run after it, so that no listener of one test goes on sending
 * in the next.
 */
let stop: (() => void)[] = [];
beforeEach(async () => {
  for (const level of ['log', 'warn', 'error'] as const) jest.spyOn(console, level).mockImplementation(() => {});
  stop = [startConnectivityTracking(), startOutboxAutoFlush()];
  await reloadOutboxForViewer();
});
afterEach(() => stop.forEach((end) => end()));

it('takes no page of the network for "saved"', async () => {
  // A page with status 200, as a network's login page gives it, looks like success by its status
  // alone. The run has to be rejected, while the meal and the workout must stay in the queue, in
  // the order they were added.
  server.answer = () => ({ status: 200, body: '<!doctype html><title>Welcome</title>' });
  const run = { distance_m: 5000, duration_s: 1500, date: localToday() };
  await expect(useRunningStore.getState().logRun(run as RunLogRequest)).rejects.toThrow('network');
  await nutrition().addMeal(meal('Soup', '2001-01-01'));
  await completeWorkout('4');
  await settle(100);
  expect(waiting().map(({ kind }) => kind)).toEqual(['meal.add', 'workout.complete']);
  // Now the real service answers, and the two entries that were kept can leave the queue.
  server.answer = service.handle;
  await isSent();
});

/** Holds the first answer to a create back, or loses it. */
function holdCreate(path: string, isLost: boolean) {
  // The promise puts its own resolve in here at once, so the function returned below lets go of
  // the held answer.
  let answer = () => {};
  const held = new Promise<void>((resolve) => (answer = resolve));
  let isHeld = false;
  server.answer = async (request: HttpRequest) => {
    // The service acts before the holding begins. While the app still waits, the server already
    // has the thing, also when the answer is lost in the end.
    const answered = await service.handle(request);
    if (isHeld || request.method !== 'POST' || !request.url.endsWith(path)) return answered;
    // Set before the waiting, so a second create passes through meanwhile. It is never reset, so
    // each create that is to be held needs a new call of holdCreate.
    isHeld = true;
    await held;
    return isLost ? noAnswer() : answered;
  };
  return () => answer();
}

const ask = async <Answer>(request: `GET ${string}`): Promise<Answer> =>
  (await (await service.askAs('ana'))(request)).body;
/** Of this test's posts, the newest first. */
const posts = async () => {
  const { results } = await ask<{ results: { caption: string }[] }>('GET /api/running/feed/');
  // The feed has posts of others too. Only captions that begin with one of this test's words are
  // kept.
  return results.map(({ caption }) => caption).filter((caption) => /^(First|Second|Gone) /.test(caption));
};

it.each([false, true])('edits and deletes a post that is on its way (answer lost: %s)', async (isLost) => {
  // The second run finds the post that the first one left. It must end with "Second true" ahead of
  // "Second false".
  const before = await posts();
  let answer = holdCreate('/api/running/posts/', isLost);
  await feed().createTextPost(`First ${isLost}`);
  // Gives the create time to reach the server, so that the edit comes while its answer is held
  // back. The newest post is first in the feed, and its id is whatever the store gave it until
  // then.
  await settle(50);
  await feed().editCaption(String(feed().items[0]!.id), `Second ${isLost}`);
  answer();
  await isSent();
  expect(await posts()).toEqual([`Second ${isLost}`, ...before]);

  answer = holdCreate('/api/running/posts/', isLost);
  await feed().createTextPost(`Gone ${isLost}`);
  await settle(50);
  await feed().deletePost(String(feed().items[0]!.id));
  answer();
  await isSent();
  expect(await posts()).toEqual([`Second ${isLost}`, ...before]);
});

it.each([false, true])('edits and deletes a meal that is on its way (answer lost: %s)', async (isLost) => {
  // Each run has its own day, so the meals of one don't turn up in the other's list.
  const date = isLost ? '2001-02-01' : '2001-02-02';
  const eaten = async () => {
    const meals = await ask<{ name: string; calories: number }[]>(`GET /api/nutrition/meals/?date=${date}`);
    return meals.map(({ name, calories }) => [name, calories]);
  };
  await nutrition().fetchMeals(date);
  let answer = holdCreate('/api/nutrition/meals/', isLost);
  await nutrition().addMeal(meal('Rice', date));
  await settle(50);
  // The day was empty when it was loaded, so the first meal is the rice just added. The change
  // from 300 to 500 has to reach the meal on the server, without a second one appearing.
  await nutrition().updateMeal(nutrition().meals[0]!.id, { calories: 500 });
  answer();
  await isSent();
  expect(await eaten()).toEqual([['Rice', 500]]);

  answer = holdCreate('/api/nutrition/meals/', isLost);
  await nutrition().addMeal(meal('Beans', date));
  await settle(50);
  // Found by name, as the rice is still there. It has to outlast the deletion with its 500
  // calories.
  await nutrition().deleteMeal(nutrition().meals.find(({ name }) => name === 'Beans')!.id);
  answer();
  await isSent();
  expect(await eaten()).toEqual([['Rice', 500]]);
});

it.each([false, true])('deletes a comment that is on its way (answer lost: %s)', async (isLost) => {
  const { id } = (await ask<{ results: { id: number }[] }>('GET /api/running/feed/')).results[0]!;
  const said = () => ask<{ results: unknown[] }>(`GET /api/comments/?targetType=run_post&targetId=${id}`);
  const before = (await said()).results.length;
  const comments = useCommentStore.getState;
  await comments().loadComments('run_post', String(id));
  const answer = holdCreate('/api/comments/', isLost);
  const name = await comments().createComment('run_post', String(id), `Gone ${isLost}`);
  await settle(50);
  // Looks through all threads, so the test needn't know how they are keyed. The comment is found
  // by the id that createComment gave it while on its way.
  const shown = Object.values(comments().threads).flatMap((thread) => thread.items);
  await comments().deleteComment(shown.find((comment) => comment.id === name)!);
  answer();
  await isSent();
  expect((await said()).results).toHaveLength(before);
});

it('follows somebody whose name the address spells otherwise', async () => {
  await usePublicProfileStore.getState().loadUser('YUKI');
  // Unfollowing first makes the later follow a real change, whatever the service began with. Each
  // step is sent before the next begins.
  await usePublicProfileStore.getState().unfollowUser('YUKI');
  await isSent();
  await usePublicProfileStore.getState().followUser('YUKI');
  await isSent();
  // The profile is kept under the name in small letters, though every call spelled it in capitals.
  expect(usePublicProfileStore.getState().profiles.get('yuki')?.user).toMatchObject({ isFollowing: true });
});

// Both values being null isn't enough, as they could also be null before anything was asked. The
// known flags tell "there is none" from "not loaded yet", and each of these four refusals has to
// set them.
it.each([400, 403, 404, 410])('reads a refusal with %s as no coach profile and no plan', async (status) => {
  server.answer = () => json({ detail: 'None.' }, status);
  await useCoachingStore.getState().loadMyCoachProfile();
  await useCoachingStore.getState().loadActivePlan();
  expect(useCoachingStore.getState()).toMatchObject({
    myCoachProfile: null,
    activePlan: null,
    known: { myCoachProfile: true, activePlan: true },
  });
});
