/** @jest-environment node */
import { testService, type TestService } from '../../testService';

let service: TestService;
beforeAll(async () => {
  service = await testService();
});
afterAll(() => service.stop());

test('whoever is followed is in the feed, a private account only once it has accepted', async () => {
  const ben = await service.askAs('ben');
  // Asks for the feed anew at each call, since it has to change with the follows.
  const authors = async () => {
    const { results } = (await ben('GET /api/running/feed/')).body;
    return new Set(results.map(({ username }: { username: string }) => username));
  };
  // Taken before the first follow; the counts below are measured against it.
  const { followersCount } = (await ben('GET /api/users/mia/')).body;
  // The second round proves that repeating is harmless: Mia's count stays one up instead of two,
  // and Leila's request stays a request.
  for (let time = 0; time < 2; time += 1) {
    expect((await ben('POST /api/users/mia/follow/')).body).toMatchObject({
      followState: 'following',
      followersCount: followersCount + 1,
    });
    expect((await ben('POST /api/users/leila/follow/')).body).toMatchObject({
      followState: 'requested',
      isFollowing: false,
    });
  }
  expect([(await authors()).has('mia'), (await authors()).has('leila')]).toEqual([true, false]);

  // The second removal finds no follow and still answers with the person, the count back where it
  // began.
  for (let time = 0; time < 2; time += 1) {
    expect((await ben('DELETE /api/users/mia/follow/')).body).toMatchObject({ followState: 'none', followersCount });
  }
  // A request that was never accepted is withdrawn by the same call.
  expect((await ben('DELETE /api/users/leila/follow/')).body).toMatchObject({ followState: 'none' });
  expect((await authors()).has('mia')).toBe(false);
  // Following oneself is refused.
  expect((await ben('POST /api/users/ben/follow/')).status).toBe(400);
});
