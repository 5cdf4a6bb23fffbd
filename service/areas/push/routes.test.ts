/** @jest-environment node */
import { testService, type TestService } from '../../testService';
import { pushRegistrations } from './records';

let service: TestService;
// The tests share one service, so each has to cope with the registrations and preferences that are
// left from those before it.
beforeAll(async () => {
  service = await testService();
});
afterAll(() => service.stop());

const installationId = '6f1d2c3b-4a59-4e87-9c60-1b2a3d4e5f60';
const phone = {
  installationId,
  appInstallationId: installationId,
  platform: 'android',
  token: 'a token',
  environment: 'production',
  appVersion: '1.0.0',
  runtimeVersion: '',
};
/**
 * The person behind each registration; one entry means that the phone belongs to one person only.
 */
const owners = () =>
  service.data
    .table(pushRegistrations)
    .all()
    .map((one) => one.personId);

test('a phone is registered for whoever signed in last, and only they can take it off', async () => {
  const [ana, ben] = [await service.askAs('ana'), await service.askAs('ben')];
  await ana('POST /api/push/devices/', phone);
  await ben('POST /api/push/devices/', phone);
  expect(owners()).toEqual([2]);

  // Ana's registration went when Ben signed in on the phone, so her request finds nothing of hers
  // and must leave his alone.
  await ana(`DELETE /api/push/devices/${installationId}/`);
  expect(owners()).toEqual([2]);
  expect((await ben(`DELETE /api/push/devices/${installationId}/`)).status).toBe(204);
  expect(owners()).toEqual([]);
});

test('an installation without a proper id is refused', async () => {
  const ana = await service.askAs('ana');
  expect((await ana('POST /api/push/devices/', { ...phone, installationId: 'my phone' })).status).toBe(400);
});

test('everybody decides for themselves what reaches their phone', async () => {
  const [ana, ben] = [await service.askAs('ana'), await service.askAs('ben')];
  expect((await ana('PATCH /api/push/preferences/', { likes: false })).body).toMatchObject({ likes: false });
  // The whole answer is compared: `likes` is still off from the request before, `new_posts` has
  // become `newPosts`, and the rest are defaults.
  expect((await ana('PATCH /api/push/preferences/', { new_posts: true })).body).toEqual({
    comments: true,
    likes: false,
    follows: true,
    coaching: true,
    workoutMentions: true,
    messages: true,
    newPosts: true,
    activityComplete: true,
  });
  // Ben has changed nothing, so he gets the defaults, in which new posts are off.
  expect((await ben('GET /api/push/preferences/')).body).toMatchObject({ likes: true, newPosts: false });
  expect((await ana('PATCH /api/push/preferences/', { likes: 'no' })).status).toBe(400);
});
