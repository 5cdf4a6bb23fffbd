/** @jest-environment node */
import type { postCard } from './cards';
import { testService, type TestService } from '../../testService';
import { goals, runs } from '../running/records';

/**
 * Adds meta, by which the tests tell a promotion from a new level.
 */
type Card = ReturnType<typeof postCard> & { meta?: { type: string } };

let service: TestService;
let ana: Awaited<ReturnType<TestService['askAs']>>;
beforeAll(async () => {
  service = await testService();
  ana = await service.askAs('ana');
});
afterAll(() => service.stop());

async function wholeFeed(query = ''): Promise<Card[]> {
  const cards: Card[] = [];
  // Follows nextOffset until it is null, so the result has every page and not just the first.
  for (let offset = 0; offset !== null;) {
    const { body } = await ana(`GET /api/running/feed/?offset=${offset}${query}`);
    cards.push(...body.results);
    offset = body.nextOffset;
  }
  return cards;
}

test('the demo community has shown everything that a card can show', async () => {
  const cards = await wholeFeed();
  expect(cards.length).toBeGreaterThan(45);
  // The times are ISO texts, which sort as text in the order of time; reversed, the newest comes
  // first.
  expect(cards.map(({ createdAt }) => createdAt)).toEqual(
    cards
      .map(({ createdAt }) => createdAt)
      .sort()
      .reverse(),
  );

  // Each entry asks whether a single card shows the thing in its name. Demo data that loses the
  // last example of one breaks this test.
  const kinds: Record<string, (card: Card) => unknown> = {
    'a race under its goal': ({ raceDeltaS }) => raceDeltaS !== null && raceDeltaS < 0,
    'a race over its goal': ({ raceDeltaS }) => raceDeltaS !== null && raceDeltaS > 0,
    // More than 19 m of climbing for each kilometre: a run of 10 km needs over 190 m.
    hills: ({ distanceKm, elevationGainM }) => elevationGainM > 19 * distanceKm,
    'a treadmill': ({ environment }) => environment === 'treadmill',
    'a record': ({ prKinds }) => prKinds.length > 0,
    'a picture in the making': ({ mapPreview }) => mapPreview?.status === 'pending',
    'a picture': ({ mapPreview }) => mapPreview?.status === 'ready',
    'several photos': ({ media }) => media.length > 1,
    'a video': ({ media }) => media[0]?.type === 'video' && media[0].status === 'ready',
    'a broken video': ({ media }) => media[0]?.status === 'failed',
    'a promotion': ({ meta }) => meta?.type === 'promotion',
    'a new level': ({ meta }) => meta?.type === 'level_up',
    'a talk': ({ commentCount }) => commentCount > 4,
  };
  // Collects the names that no card satisfies, so a failure says what the demo lacks.
  expect(Object.keys(kinds).filter((name) => !cards.some(kinds[name]!))).toEqual([]);
});

test('hidden kinds stay away on every page', async () => {
  const kinds = new Set((await wholeFeed('&hide=achievement,run')).map(({ kind }) => kind));
  expect([...kinds]).toEqual(['text']);
});

test('the race that somebody trained for is shown beside its goal, also after the goal has changed', async () => {
  const run = (await ana('GET /api/running/runs/')).body.find((one: { runType: string }) => one.runType === 'race');
  const goal = service.data.table(goals).find(({ personId }) => personId === 1)!;
  // On the goal's day and 40 m longer than its 10,000 m, which still counts as that race. 2990 s
  // against a target of 3000 s gives the delta of -10.
  const raceRun = { date: '2026-05-10', distanceM: 10_040, durationS: 2990 };
  service.data.table(runs).update(run.id, raceRun);
  service.data.table(goals).update(goal.id, { raceDate: raceRun.date, raceDistanceM: 10_000, targetTimeS: 3000 });
  const share = async () => (await ana(`POST /api/running/runs/${run.id}/share/`, {})).body.post;
  expect(await share()).toMatchObject({ raceTargetTimeS: 3000, raceDeltaS: -10 });
  // The goal now has another day and no longer fits the run. Sharing once more must keep the 3000
  // s that the post has already.
  service.data.table(goals).update(goal.id, { raceDate: '2026-09-01' });
  expect(await share()).toMatchObject({ raceTargetTimeS: 3000 });
});
