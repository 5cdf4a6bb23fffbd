/*
 * Runs follow lists against a fake server: what each kind of answer makes of a list, how pages are
 * joined, and how a follow made in the list stays in step with the profile store and the queue.
 * Each test swaps server.answer just before the step it is meant for, so the order of these
 * assignments and the awaited calls matters.
 */
import { waitingActions } from '@/core/queue/state';
import { reloadOutboxForViewer, startOutboxAutoFlush } from '@/core/queue/store';
import { useAuthStore } from '@/core/session/store';
import { server } from '@/native/http/fake';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { json, noAnswer, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { queueFollow } from './followAction';
import { createFollowList } from './followList';
import { usePublicProfileStore } from './store';

beforeEach(() => {
  startOver();
  jest.spyOn(console, 'error').mockImplementation(() => {});
  // Signed out, toggleFollow would open the sign-in screen and send nothing.
  useAuthStore.setState({ isLoggedIn: true });
});

/**
 * The id is the length of the name, so ben and mia share 3. The list tells people apart by user
 * name, so this doesn't merge them.
 */
const person = (username: string, followState = 'none') => ({ id: username.length, username, followState });

it('goes on where it was, with nobody twice, and follows right there', async () => {
  const useList = createFollowList('ana', 'followers');
  const shown = () => useList.getState().people.map(({ username, followState }) => `${username} ${followState}`);
  const { load, loadMore, toggleFollow } = useList.getState();

  // None of these three answers makes the list 'known', so load can be called again on the same
  // store.
  server.answer = noAnswer;
  await load();
  expect(useList.getState().answer).toBe('failed');
  server.answer = () => json({ detail: 'This account is private.' }, 403);
  await load();
  expect(useList.getState().answer).toBe('private');
  server.answer = () => json({ detail: 'This person does not exist.' }, 404);
  await load();
  expect(useList.getState().answer).toBe('gone');

  server.answer = () => json({ results: [person('ben'), person('mia')], next: 'http://localhost/next' });
  await load();
  // mia comes a second time with a newer state: she keeps her place and takes the state from the
  // later page.
  server.answer = () => json({ results: [person('mia', 'following'), person('leila')], next: null });
  await loadMore();
  expect(shown()).toEqual(['ben none', 'mia following', 'leila none']);

  const asked: string[] = [];
  server.answer = ({ method, url }) => {
    asked.push(`${method} ${new URL(url).pathname}`);
    return json(person('leila', method === 'POST' ? 'requested' : 'none'));
  };
  const follow = () => toggleFollow(useList.getState().people[2]!);
  // A second tap while the first is on its way changes nothing.
  await Promise.all([follow(), follow()]);
  expect(shown()[2]).toBe('leila requested');
  await follow();
  await settle();
  expect(shown()[2]).toBe('leila none');
  // A follow also reloads the viewer's own profile, so the other requests are filtered out here.
  expect(asked.filter((request) => request.endsWith('follow/'))).toEqual([
    'POST /api/users/leila/follow/',
    'DELETE /api/users/leila/follow/',
  ]);

  // The list changes after an answer, so without one there is nothing to roll back.
  server.answer = noAnswer;
  await follow();
  expect(shown()[2]).toBe('leila none');
  expect(useDialogStore.getState().config?.title).toBe('Could not follow @leila');
});

it("keeps a follow in the list when it is seen again after somebody's page", async () => {
  server.answer = () => json({ results: [person('leila')], next: null });
  // Created before the page is loaded, so that the profile counts as news to takeOverProfile.
  const useList = createFollowList('ana', 'followers');
  const { load, takeOverProfile, toggleFollow } = useList.getState();
  await load();
  server.answer = ({ method }) => json(person('leila', method === 'POST' ? 'following' : 'none'));
  await usePublicProfileStore.getState().loadUser('leila');
  await toggleFollow(useList.getState().people[0]!);
  // toggleFollow has handed its answer to the profile store too; otherwise this would bring back
  // the 'none' loaded before it.
  takeOverProfile();
  expect(useList.getState().people).toMatchObject([{ followState: 'following' }]);
  expect(usePublicProfileStore.getState().user?.followState).toBe('following');

  // What somebody's page said before a list was loaded is older.
  server.answer = () => json({ results: [person('leila', 'none')], next: null });
  // The store already holds leila as 'following' when this list is created, so takeOverProfile
  // finds the same object and leaves the list alone.
  const useLater = createFollowList('mia', 'followers');
  await useLater.getState().load();
  useLater.getState().takeOverProfile();
  expect(useLater.getState().people).toMatchObject([{ followState: 'none' }]);
});

it('leaves nobody followed again whose follow is sent once more after an unfollow in the list', async () => {
  // Plays the server's memory. The first POST changes it and then loses its answer, so the follow
  // has happened although the queue must send it again.
  let state = 'none';
  let hasLost = false;
  server.answer = async ({ method, url }) => {
    if (!url.endsWith('/follow/')) return json({ results: [person('leila', state)], next: null });
    state = method === 'POST' ? 'following' : 'none';
    if (method === 'DELETE' || hasLost) return json(person('leila', state));
    hasLost = true;
    await new Promise((resolve) => setTimeout(resolve, 100));
    return noAnswer();
  };
  const stop = startOutboxAutoFlush();
  await reloadOutboxForViewer();
  await queueFollow({ username: 'leila', desired: true, baseline: false });
  await settle();
  const useList = createFollowList('ana', 'followers');
  await useList.getState().load();
  expect(useList.getState().people).toMatchObject([{ followState: 'following' }]);
  // The older follow may still be waiting. The unfollow has to be queued in its place, or the
  // repeated POST would set state back to 'following'.
  await useList.getState().toggleFollow(useList.getState().people[0]!);
  while (waitingActions().length > 0) await settle();
  stop();
  expect(state).toBe('none');
});
