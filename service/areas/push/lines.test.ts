/** @jest-environment node */
import { testService, type TestService } from '../../testService';
import { notify } from '../notifications/records';
import { testPhone } from './testPhone';

let service: TestService;
let ana: ReturnType<TestService['askWith']>;
let phone: ReturnType<typeof testPhone>;
// The phone is registered for Ana before each test, as pushes are kept and delivered by
// registration.
beforeEach(async () => {
  service = await testService();
  ana = await service.askAs('ana');
  phone = testPhone(service);
  await phone.register(ana);
});
afterEach(() => service.stop());

/**
 * Goes to person 1, who is Ana; `more` replaces any of these defaults.
 */
const tell = (title: string, more: object = {}) =>
  notify(service.data, { personId: 1, type: 'level_up', title, data: { route: '/leagues' }, ...more });
const titlesOf = (pushes: { notification?: { title: string } }[]) =>
  pushes.map(({ notification }) => notification?.title);

test('a push goes to one tab: the one that somebody sees, else the one that spoke last', async () => {
  const [first, second] = [await phone.openTab(true), await phone.openTab(false)];
  // The second tab spoke last, but the first is visible, and that counts more.
  tell('Seen');
  expect(await first.pushes()).toEqual([
    {
      messageId: expect.any(String),
      data: { type: 'level_up', route: '/leagues' },
      notification: { title: 'Seen', body: '' },
    },
  ]);
  // Now neither tab is visible, and by saying so the first has become the one that spoke last.
  first.say({ visible: false });
  await first.settled();
  tell('Hidden');
  expect(titlesOf(await first.pushes())).toEqual(['Hidden']);
  first.close();
  await first.closed();
  tell('Alone');
  expect(titlesOf(await second.pushes())).toEqual(['Alone']);
});

test('the latest pushes wait a minute for a tab, and for nobody else', async () => {
  // Only 8 can wait, so 1 and 2 are pushed out. Registering again must leave the other eight in
  // place.
  for (let count = 1; count <= 10; count += 1) tell(`${count}`);
  // The app registers at each start, before or after its line is open.
  await phone.register(ana);
  const tab = await phone.openTab(false);
  expect(titlesOf(await tab.pushes())).toEqual(['3', '4', '5', '6', '7', '8', '9', '10']);
  tab.close();
  await tab.closed();

  tell('For ana');
  // Ben's registration replaces Ana's, and what waited for her goes with it instead of showing up
  // on his screen.
  await phone.register(await service.askAs('ben'));
  tell('Also for ana');
  notify(service.data, { personId: 2, type: 'level_up', title: 'Before' });
  // 'Before' is now 61 seconds old, past the limit of 60, while 'Just now' is stamped with the
  // moved clock and has age 0.
  const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 61_000);
  notify(service.data, { personId: 2, type: 'level_up', title: 'Just now' });
  expect(titlesOf(await (await phone.openTab(true)).pushes())).toEqual(['Just now']);
  clock.mockRestore();
});

test('people get what they have not switched off, with the place that it leads to', async () => {
  const tab = await phone.openTab(true);
  await ana('PATCH /api/push/preferences/', { likes: false });
  tell('Kudos', { type: 'kudos' });
  tell('New posts', { type: 'feed_news' });
  // No route comes with this one, so it is worked out from the target type; empty fields are left
  // out of the push.
  tell('Request', { type: 'coach_request', targetType: 'coach_link', data: {} });
  const about = { target_type: 'run_post', target_id: '7', comment_id: '9' };
  tell('Reply', { type: 'comment_reply', targetType: 'run_post', targetId: '7', data: about });
  expect((await tab.pushes()).map(({ data }) => data)).toEqual([
    { type: 'coach_request', route: '/(tabs)/profile/coaching' },
    { type: 'comment_reply', route: '/(tabs)/feed', post_id: '7', comment_id: '9' },
  ]);

  // The tab's line is still open, but without a registration nothing is sent to it.
  await ana(`DELETE /api/push/devices/${phone.installationId}/`);
  tell('Gone');
  expect(await tab.pushes()).toEqual([]);
});
