/*
 * Plays the server by hand to check what the preference store shows before, during and after a
 * request. Where `answerLater` holds requests back, a test can look at the store between a change
 * and its answer, while the other tests set `server.answer` and get theirs straight away.
 */
import { server } from '@/native/http/fake';
import { answerLater, json, noAnswer, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { usePushPreferenceStore } from './preferences';

const state = usePushPreferenceStore.getState;
const all = {
  comments: true,
  likes: true,
  follows: true,
  coaching: true,
  workoutMentions: true,
  messages: true,
  newPosts: true,
  activityComplete: true,
};

beforeEach(() => startOver());

test('reads both styles, and takes a category that is missing as off', async () => {
  server.answer = () => json({ new_posts: true, likes: true });
  await state().load();
  expect(state()).toMatchObject({ newPosts: true, likes: true, comments: false, loading: false });
});

test('a change shows at once, and goes when the server refuses it', async () => {
  const waiting = answerLater();
  const change = state().update('likes', false);
  await settle();
  expect(state()).toMatchObject({ likes: false, saving: 'likes' });
  // Status 400 is the refusal: the promise of `update` rejects, and `likes` goes from the shown
  // false back to true.
  waiting[0]!.answer({ detail: 'No' }, 400);
  await expect(change).rejects.toThrow();
  expect(state()).toMatchObject({ likes: true, saving: null });
});

test('two changes reach the server in their order, and both stay', async () => {
  const waiting = answerLater();
  const changes = [state().update('likes', false), state().update('messages', false)];
  await settle();
  // Both changes show by now, but the second request may leave only when the first has its answer.
  expect(waiting).toHaveLength(1);
  // This answer still says `messages: true`. The waiting change has to stay visible over it.
  waiting[0]!.answer({ ...all, likes: false });
  await settle();
  expect(state()).toMatchObject({ likes: false, messages: false, saving: 'messages' });
  waiting[1]!.answer({ ...all, likes: false, messages: false });
  await Promise.all(changes);
  expect(state()).toMatchObject({ likes: false, messages: false, newPosts: true, saving: null });
});

test('without reception the last known preferences show', async () => {
  server.answer = () => json({ ...all, likes: false });
  await state().update('likes', false);
  await settle();
  state().reset();
  // The default is true, so the false at the end can only come from the kept answer.
  expect(state().likes).toBe(true);
  server.answer = noAnswer;
  await state().load();
  expect(state().likes).toBe(false);
});
