/** @jest-environment node */
import { costOf, testService, type TestService } from '../../testService';
import { follows, NEW_PERSON, people } from './records';

type Ask = Awaited<ReturnType<TestService['askAs']>>;
let service: TestService;
let ana: Ask;
let coach: Ask;
// One service serves the whole file, so what a test inserts or changes is still there for the
// tests after it.
beforeAll(async () => {
  service = await testService();
  [ana, coach] = [await service.askAs('ana'), await service.askAs('coach')];
});
afterAll(() => service.stop());

describe('what a private account does', () => {
  // Coach follows Ben, Kofi doesn't, and nobody is signed in as the visitor.
  let kofi: Ask;
  let id: Record<'workout' | 'exercise', string>;
  // Kofi takes over the password hash of person 1, so that he can sign in like the others. Ben,
  // who owns the private account, supplies the ids of a workout and an exercise for the paths
  // below.
  beforeAll(async () => {
    const { passwordHash } = service.data.table(people).get(1)!;
    service.data.table(people).update(service.data.table(people).find(({ username }) => username === 'kofi')!.id, {
      passwordHash,
    });
    kofi = await service.askAs('kofi');
    const ben = await service.askAs('ben');
    id = {
      workout: (await ben('GET /api/workouts/')).body.results[0].id,
      exercise: (await ben('POST /api/exercises/', { name: 'Secret Lift' })).body.id,
    };
  });

  // The numbers are the status for an accepted follower and the one for everybody else. For
  // `no-such` they are 404 and 403: privacy is checked before the workout is looked up, so
  // outsiders cannot find out which ids exist.
  test.each([
    ['/api/users/ben/', 200, 200],
    ['/api/users/ben/followers/', 200, 403],
    ['/api/users/ben/following/', 200, 403],
    ['/api/users/ben/workouts/', 200, 403],
    ['/api/users/ben/exercises/', 200, 403],
    ['/api/users/ben/workouts/WORKOUT/', 200, 403],
    ['/api/users/ben/workouts/no-such/', 404, 403],
    ['/api/exercises/EXERCISE/', 200, 403],
  ])('is only for those whom it has accepted: %s', async (path, accepted, others) => {
    const address = path.replace('WORKOUT', id.workout).replace('EXERCISE', id.exercise);
    // The order matters for the comparison: the accepted follower, a signed-in stranger, a visitor
    // without an account.
    const answers = await Promise.all([coach, kofi, service.ask].map((ask) => ask(`GET ${address}`)));
    expect(answers.map(({ status }) => status)).toEqual([accepted, others, others]);
  });

  test('is closed on its profile', async () => {
    const canView = async (ask: Ask) => (await ask('GET /api/users/ben/')).body.viewerCanViewContent;
    expect([await canView(coach), await canView(kofi), await canView(service.ask)]).toEqual([true, false, false]);
  });
});

test('the search finds names with and without their accents, also for visitors', async () => {
  const found = async (q: string) => {
    const { body } = await service.ask(`GET /api/users/search/?q=${encodeURIComponent(q)}`);
    return body.map(({ username }: { username: string }) => username);
  };
  // Emil is found by his display name, as ø is read as o. The @ and the capitals of the third
  // search are dropped, and blanks alone find nobody instead of everybody.
  expect(await found('sorensen')).toEqual(['emil']);
  expect(await found('Nguyễn')).toEqual(['nguyen_an']);
  expect(await found('@THANDI')).toEqual(['thandiwe']);
  expect(await found('  ')).toEqual([]);
});

test('ten thousand followers are paged, each page in no time', async () => {
  const all = service.data.table(people);
  const mia = all.find(({ username }) => username === 'mia')!;
  const before = (await ana('GET /api/users/mia/')).body.followersCount;
  for (let index = 0; index < 10_000; index += 1) {
    // Fans go straight into the tables, with a hash that is only a filler, as none of them signs
    // in.
    const fan = all.insert({ ...NEW_PERSON, username: `fan${index}`, email: '', passwordHash: 'none' });
    service.data.table(follows).insert({ followerId: fan.id, followedId: mia.id, accepted: true });
  }
  let first = { next: '', results: [{}] };
  const cost = await costOf(async () => {
    first = (await ana('GET /api/users/mia/followers/?page_size=100')).body;
  });
  expect(cost).toBeLessThan(1000);
  expect(first).toMatchObject({ count: before + 10_000, results: { length: 100 } });
  // The latest follow is listed first, so the page runs from fan9999 down to fan9900.
  expect(first.results[0]).toMatchObject({ username: 'fan9999', followingCount: 1, followState: 'none' });

  // Whoever comes on top meanwhile moves nothing on the pages below.
  await coach('POST /api/users/mia/follow/');
  // The next page must start at 9999 - 100 = 9899. If pages were counted from the top, the coach's
  // new follow would push fan9900 onto this page a second time.
  const { pathname, search } = new URL(first.next);
  const second = (await ana(`GET ${pathname}${search}`)).body;
  expect(second.results[0].username).toBe('fan9899');
});
