/** @jest-environment node */
import { clearJsonCache } from '@/core/cache/jsonCache';
import { useProfileStore } from '@/core/profile/store';
import { server } from '@/native/http/fake';
import { noAnswer, settle } from '@/testing/answers';
import { useService } from '@/testing/useService';

import { usePrivacyStore } from './store';

/**
 * Requests by `askAs` go to the fake server as the named user, while the stores act for ana.
 */
const { askAs, handle } = useService('ana');
/**
 * Called anew each time, because a state object taken earlier would not show later changes.
 */
const lists = usePrivacyStore.getState;
const profile = useProfileStore.getState;
/**
 * A list that is still null gives undefined here, which no expectation of a list accepts.
 */
const names = () => ({
  requests: lists().requests?.map(({ requester }) => requester.username),
  followers: lists().followers?.map(({ username }) => username),
});
const follow = async (username: string) => (await askAs(username))('POST /api/users/ana/follow/');
const stopFollowing = async (username: string) => (await askAs(username))('DELETE /api/users/ana/follow/');

beforeEach(async () => {
  for (const level of ['error', 'warn'] as const) jest.spyOn(console, level).mockImplementation(() => {});
  // An earlier test may have left either of them as a follower or with a waiting request, and both
  // end this way.
  for (const username of ['ben', 'coach']) await stopFollowing(username);
  // `load` returns at once without a username, so the profile has to come before the lists.
  await profile().loadMe();
  // While ana is private, a follow waits as a request instead of making a follower.
  await lists().setPrivate(true);
});

test('whoever is accepted comes first among the followers, and whoever is refused nowhere', async () => {
  await follow('ben');
  await follow('coach');
  await lists().load();
  // The test relies on no order among the two: whichever stands first is accepted.
  const [one, other] = lists().requests!;
  await lists().decideRequest(one!, true);
  await lists().decideRequest(other!, false);
  expect(names().requests).toEqual([]);
  expect(names().followers![0]).toBe(one!.requester.username);
  expect(names().followers).not.toContain(other!.requester.username);
  // `decideRequest` starts the refresh of the profile's counts without waiting for it.
  await settle(50);
  expect(profile().followRequestsCount).toBe(0);

  // Taken after the refresh has settled, so the accepted follower is already counted in it.
  const count = profile().followersCount;
  await lists().removeFollower(one!.requester);
  expect(names().followers).not.toContain(one!.requester.username);
  await settle(50);
  expect(profile().followersCount).toBe(count - 1);
});

test('a public account has no requests left: they are followers', async () => {
  await follow('ben');
  await lists().load();
  expect(names().requests).toEqual(['ben']);
  // Needs no settling afterwards, since `setPrivate` awaits its own refresh.
  await lists().setPrivate(false);
  expect(names().requests).toEqual([]);
  expect(names().followers).toContain('ben');
});

test('a request that was withdrawn goes, although it could not be answered', async () => {
  await follow('ben');
  await lists().load();
  const [request] = lists().requests!;
  await stopFollowing('ben');
  await expect(lists().decideRequest(request!, true)).rejects.toThrow();
  // The decision failed and changed nothing itself; the request goes with the refresh that follows
  // a refusal too.
  await settle(50);
  expect(names().requests).toEqual([]);
  expect(names().followers).not.toContain('ben');
});

test('without an answer nobody knows whether there are followers', async () => {
  // Requests are still answered, which shows that one failed list doesn't hold back the other.
  server.answer = (request) => (request.url.includes('/followers/') ? noAnswer() : handle(request));
  // Otherwise followers kept on the device by an earlier load could stand in for the missing
  // answer.
  await clearJsonCache();
  await expect(lists().load()).rejects.toThrow();
  expect(lists()).toMatchObject({ requests: [], followers: null });
});
