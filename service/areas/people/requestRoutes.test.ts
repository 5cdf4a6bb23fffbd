/** @jest-environment node */
import { testService, type TestService } from '../../testService';

type Ask = Awaited<ReturnType<TestService['askAs']>>;
let service: TestService;
let ana: Ask;
let ben: Ask;
// Every test changes who follows whom, so each one gets a service of its own.
beforeEach(async () => {
  service = await testService();
  [ana, ben] = [await service.askAs('ana'), await service.askAs('ben')];
});
afterEach(() => service.stop());

/**
 * Ben's waiting requests come latest first, so the one that Ana has just sent is at index 0.
 */
const requests = async () =>
  (await ben('GET /api/me/follow-requests/?page_size=100')).body.results as { id: string; requester: object }[];
const counts = async () => {
  const { followersCount, followRequestsCount } = (await ben('GET /api/me/')).body;
  return [followersCount, followRequestsCount];
};
const toldAna = async (type: string) => {
  const { results } = (await ana('GET /api/notifications/')).body;
  return results.filter((one: { type: string }) => one.type === type).length;
};

test('a private account lets in whom it wants, and can send them away again', async () => {
  // Whatever follow Ana already has is taken away first, so that the POST below makes a new
  // request and the counts start without her.
  await ana('DELETE /api/users/ben/follow/');
  const [followers, waiting] = await counts();
  expect((await ana('POST /api/users/ben/follow/')).body).toMatchObject({ followState: 'requested' });
  expect((await ana('GET /api/users/ben/followers/')).status).toBe(403);
  const [request, ...others] = await requests();
  expect(request).toMatchObject({ requester: { id: 1, username: 'ana', displayName: 'Ana Ribeiro' } });
  // A request is found only by the account that it is addressed to. Ana sent this one, so she gets
  // a 404 and cannot let herself in.
  expect((await ana(`POST /api/me/follow-requests/${request!.id}/`)).status).toBe(404);

  // Both answers can be repeated: the second POST finds the request accepted and tells nobody
  // again, the second DELETE finds no row, and each still gives 204.
  for (let time = 0; time < 2; time += 1) {
    expect((await ben(`POST /api/me/follow-requests/${request!.id}/`)).status).toBe(204);
    expect((await ben(`DELETE /api/me/follow-requests/${others[0]!.id}/`)).status).toBe(204);
  }
  // `waiting` was counted before Ana asked. If it was 3, her request makes 4, accepting it leaves
  // 3 and refusing another one leaves 2.
  expect(await counts()).toEqual([followers + 1, waiting - 1]);
  expect(await toldAna('follow_accepted')).toBe(1);
  const { results } = (await ana('GET /api/users/ben/followers/')).body;
  expect(results[0]).toMatchObject({ username: 'ana', isMe: true });

  for (let time = 0; time < 2; time += 1) expect((await ben('DELETE /api/me/followers/ana/')).status).toBe(204);
  expect((await ana('GET /api/users/ben/')).body).toMatchObject({ followState: 'none', viewerCanViewContent: false });
});

test('a withdrawn request can no longer be accepted', async () => {
  await ana('DELETE /api/users/ben/follow/');
  await ana('POST /api/users/ben/follow/');
  const [request] = await requests();
  await ana('DELETE /api/users/ben/follow/');
  // The id was read before the withdrawal, which took the row away, so there is nothing left under
  // it to accept.
  expect((await ben(`POST /api/me/follow-requests/${request!.id}/`)).status).toBe(404);
  expect((await ana('GET /api/users/ben/')).body.followState).toBe('none');
});

test('whoever asks, withdraws and asks again is news once, and news again', async () => {
  // Asks afresh and gives Ben's news about Ana, under either type, as a public account is followed
  // without a request.
  const ask = async () => {
    await ana('DELETE /api/users/ben/follow/');
    await ana('POST /api/users/ben/follow/');
    const { results } = (await ben('GET /api/notifications/?page_size=100')).body;
    return results.filter(
      (one: { type: string; actor: { id: number } | null }) =>
        ['follow_request', 'follow'].includes(one.type) && one.actor?.id === 1,
    );
  };
  const [first] = await ask();
  await ben(`POST /api/notifications/${first.id}/read/`);
  // The arrays must be equally long to match, so this is still one notification, unread again
  // after Ben had read it.
  expect(await ask()).toMatchObject([{ isRead: false }]);

  await ben('PATCH /api/me/', { isPrivate: false });
  // The first follow after the account became public may add news of its own; only the one after
  // it must add none.
  const before = (await ask()).length;
  expect(await ask()).toHaveLength(before);
});

test('everybody who waits is let in, and hears of it, when the account becomes public', async () => {
  await ana('DELETE /api/users/ben/follow/');
  await ana('POST /api/users/ben/follow/');
  await ben('PATCH /api/me/', { isPrivate: false });
  expect(await requests()).toEqual([]);
  expect(await toldAna('follow_accepted')).toBe(1);
  expect((await service.ask('GET /api/users/ben/followers/')).body.results[0].username).toBe('ana');
});
