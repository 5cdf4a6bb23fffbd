/** @jest-environment node */
import { addDays, mondayOf, now } from '../../clock';
import { costOf, itIs, testService, type TestService } from '../../testService';
import { follows, NEW_PERSON, people } from '../people/records';
import { NEW_RUN, runs } from '../running/records';

type Ask = Awaited<ReturnType<TestService['askAs']>>;
let service: TestService;
beforeEach(async () => {
  // The clock is set before the service starts, because the demo seats and points are laid out
  // around the current day.
  itIs(today);
  service = await testService();
});
afterEach(async () => {
  jest.useRealTimers();
  await service.stop();
});

/** A Wednesday: on some days the boards of the demo community are others. */
const today = '2027-01-06';
/**
 * 2027-01-11, the first day of the week after the one that `today` lies in.
 */
const nextMonday = addDays(mondayOf(today), 7);

const board = async (ask: Ask, date = today) => (await ask(`GET /api/leagues/me/?date=${date}`)).body;
/**
 * Without changes this is 8 km in 45 minutes, which earns 45 points as an entry and brings the day
 * to 65.
 */
const run = (ask: Ask, about: object = {}) =>
  ask('POST /api/running/runs/', {
    date: today,
    distanceM: 8000,
    durationS: 2700,
    runType: 'easy',
    source: 'gps',
    ...about,
  });
/**
 * The large page keeps older notices in the count.
 */
const told = async (ask: Ask, type: string) =>
  (await ask('GET /api/notifications/?page_size=100')).body.results.filter(
    (one: { type: string }) => one.type === type,
  );

/** Somebody who has never trained. */
async function newcomer(username: string): Promise<Ask> {
  // Borrowing the first person's hash lets the newcomer sign in with the same password. It also
  // keeps them from being taken for one of the demo people who fill up leagues, whose hash is
  // null.
  const { passwordHash } = service.data.table(people).get(1)!;
  service.data.table(people).insert({ ...NEW_PERSON, username, email: '', passwordHash });
  return service.askAs(username);
}

test('nobody leads two leagues, and the week ends at midnight where the person is', async () => {
  // Ana and ben both sat in the ridge league last week, so three different leaders also need its
  // result to have parted them.
  const boards = await Promise.all(['ana', 'ben', 'coach'].map(async (name) => board(await service.askAs(name))));
  const leaders = boards.map(({ standings }) => standings[0]);
  expect(new Set(leaders.map(({ username }) => username)).size).toBe(3);
  expect(leaders.every(({ rank }) => rank === 1)).toBe(true);

  const { access } = await service.signIn('ana');
  // The signs in these zone names are reversed: `Etc/GMT+12` is twelve hours behind UTC. Its
  // midnight comes one hour after that of `Etc/GMT+11`, hence the 3600 seconds, with a little
  // slack for the time between the two requests.
  const left = async (timeZone: string) =>
    (await board(service.askWith(access, { 'x-time-zone': timeZone }))).week.secondsRemaining;
  // In the west the day ends later.
  expect(Math.abs((await left('Etc/GMT+12')) - (await left('Etc/GMT+11')) - 3600)).toBeLessThan(5);
});

test('a week in which summer time begins ends an hour earlier', async () => {
  const saturday = '2027-03-13';
  itIs(saturday);
  const { access } = await service.signIn('ana');
  const { week } = await board(service.askWith(access, { 'x-time-zone': 'America/Los_Angeles' }), saturday);
  // Los Angeles puts its clocks forward on Sunday, 14 March, so this midnight is already at
  // -07:00. Counting every day as 24 hours would give 3600 seconds too many.
  const monday = Date.parse('2027-03-15T00:00:00-07:00');
  expect(Math.abs(week.secondsRemaining - (monday - Date.now()) / 1000)).toBeLessThan(5);
});

test('a run and a finished workout raise points, rank and level at once, and only once', async () => {
  const ben = await service.askAs('ben');
  const before = await board(ben);
  expect(before).toMatchObject({ today: { xp: 0, entries: [] }, level: { level: 6 } });

  await run(ben);
  const ran = await board(ben);
  // The entry accounts for 45 points; the other 20 of the day's 65 belong to no entry.
  expect(ran.today).toMatchObject({ xp: 65, entries: [{ source: 'run', xp: 45, flagged: false }] });
  expect(ran.me.xp).toBe(before.me.xp + 65);
  expect(ran.me.rank).toBeLessThanOrEqual(before.me.rank);
  expect(ran.standings[ran.me.rank - 1]).toMatchObject({ username: 'ben', isMe: true, xp: ran.me.xp, level: 7 });
  // Ben starts 560 points into level 6, which takes 600. With 65 more he has 625, so he is 25 into
  // level 7.
  expect(ran.level).toEqual({ level: 7, levelXp: 25, levelXpNeeded: 700 });

  const [{ id: workoutId }] = (await ben('GET /api/workouts/')).body.results;
  // Sends the same workout for the same day each time, so the second call must leave the entries
  // and points as they were.
  const finish = () => ben('POST /api/workout-sessions/', { workoutId, date: today, complete: true });
  await finish();
  const trained = await board(ben);
  await finish();
  expect(trained.today.entries).toHaveLength(2);
  expect(trained.today.xp).toBeGreaterThan(65);
  expect((await board(ben)).today).toEqual(trained.today);

  // The newest comes first. The empty object matches whatever notice ben had before the run, and
  // the list as a whole fixes the count at two: the workout brought no further level.
  expect(await told(ben, 'level_up')).toMatchObject([
    { title: 'You reached level 7', data: { route: '/leagues' } },
    {},
  ]);
  const [post] = (await ben('GET /api/running/feed/')).body.results;
  expect(post).toMatchObject({ username: 'ben', kind: 'achievement', meta: { type: 'level_up', level: 7 } });
});

test("a workout that one's coach has made counts as coached", async () => {
  const ana = await service.askAs('ana');
  const { results } = (await ana('GET /api/workouts/?page_size=100')).body;
  // A workout owned by the coach counts as coached through the active link between ana and its
  // owner, even if nobody coached the session in person.
  const { id: workoutId } = results.find((one: { ownerUsername: string }) => one.ownerUsername === 'coach');
  await ana('POST /api/workout-sessions/', { workoutId, date: today, complete: true });
  // She has slept well, too.
  expect((await board(ana)).today.entries).toMatchObject([{ source: 'coached' }, { source: 'readiness', xp: 10 }]);
});

test('readiness alone earns nothing', async () => {
  const ana = await service.askAs('ana');
  expect((await board(ana)).today.entries).toEqual([]);
  // Even at 755 seconds for each 5 km, 20 km would take 3020 seconds, so 2700 is flagged as
  // impossible. Readiness is rewarded only on days with a possible training, so her good night
  // adds no entry either.
  await run(ana, { distanceM: 20_000, durationS: 2700 });
  expect((await board(ana)).today).toMatchObject({ xp: 0, entries: [{ source: 'run', flagged: true }] });
});

test('nobody climbs by car, and no level is lost with a deleted run', async () => {
  const ben = await service.askAs('ben');
  await run(ben, { distanceM: 20_000, durationS: 2700 });
  expect((await board(ben)).today).toMatchObject({ xp: 0, entries: [{ xp: 0, flagged: true }] });

  const { body } = await run(ben);
  await ben(`DELETE /api/running/runs/${body.id}/`);
  // Without the run ben's points reach only level 6 again. The stored level 7 holds, and progress
  // within it shows as 0 until the points catch up.
  expect((await board(ben)).level).toMatchObject({ level: 7, levelXp: 0 });
  await run(ben);
  // The second run reaches level 7 again, but that is already the stored level, so nothing is
  // told. The two are the earlier notice and the one from the first run.
  expect(await told(ben, 'level_up')).toHaveLength(2);
});

test("a level isn't posted for those who keep such things to themselves", async () => {
  const ben = await service.askAs('ben');
  await ben('PATCH /api/me/', { shareAchievements: false });
  await run(ben);
  const { results } = (await ben('GET /api/running/feed/')).body;
  // The newest post may be of a kind without `meta`, hence the optional access.
  expect(results[0].meta?.level).not.toBe(7);
  // The notification still comes, as the setting concerns only the feed.
  expect(await told(ben, 'level_up')).toHaveLength(2);
});

test('the first training gives a seat in the lowest league', async () => {
  const ask = await newcomer('beginner');
  // Without points in this week or the last there is no seat, so the board is empty and the tier
  // falls back to the lowest.
  expect(await board(ask)).toMatchObject({ tier: 'dawn', me: null, standings: [], level: { level: 1, levelXp: 0 } });
  await run(ask);
  // One member and 29 demo people make 30. The lowest of five tiers leaves out the best four demo
  // people, who belong to the tiers above, so 26 remain.
  expect(await board(ask)).toMatchObject({ tier: 'dawn', me: { xp: 65 }, standings: { length: 26 } });
});

test('the week ends with Sunday, and its result is told until one has seen it', async () => {
  let ana = await service.askAs('ana');
  const first = await board(ana);
  expect(first.ceremony).toMatchObject({ tier: 'ridge', newTier: first.tier });
  const acknowledge = (date: string) => ana('POST /api/leagues/ceremony/ack/', { client_date: date });
  expect((await acknowledge(today)).status).toBe(204);
  expect(await board(ana)).not.toHaveProperty('ceremony');

  // A week of training every day.
  const { id: personId } = service.data.table(people).get(1)!;
  // ISO dates compare correctly as strings. The runs go straight into the table, past the route,
  // and those after Wednesday count only once the clock gets there.
  for (let date = mondayOf(today); date < nextMonday; date = addDays(date, 1)) {
    const values = { ...NEW_RUN, source: 'gps', distanceM: 15_000, durationS: 5400, createdAt: now() } as const;
    service.data.table(runs).insert({ ...values, date, personId });
  }
  // Signs in again after each move of the clock, so the test doesn't depend on how long a session
  // lasts.
  const signInOn = async (day: string) => {
    itIs(day);
    ana = await service.askAs('ana');
  };
  await signInOn(addDays(nextMonday, -1));
  const sunday = await board(ana, addDays(nextMonday, -1));
  expect(sunday).toMatchObject({ me: { rank: 1, zone: 'promotion' }, tier: first.tier });
  expect(sunday).not.toHaveProperty('ceremony');

  // Neither a clock that is ahead nor another part of the world ends it for them.
  for (const day of [nextMonday, addDays(nextMonday, 14)]) {
    // The service's day is still Sunday and caps the one asked for. The field `today` is left out
    // of the comparison because it follows the asked day uncapped.
    expect(await board(ana, day)).toMatchObject({ me: sunday.me, tier: sunday.tier, week: sunday.week });
  }

  await signInOn(nextMonday);
  const { ceremony, me, tier, today: fresh } = await board(ana, nextMonday);
  // This first look in the new week draws up the result. Running on all seven days gives the seven
  // active ones.
  expect(ceremony).toMatchObject({ outcome: 'promoted', rank: 1, tier: first.tier, newTier: tier, activeDays: 7 });
  expect(ceremony.xp).toBe(sunday.me.xp);
  expect(tier).not.toBe(first.tier);
  // She has a seat at once, with no points yet, because she trained in the week before.
  expect([me.xp, fresh.xp]).toEqual([0, 0]);
  expect((await board(ana, nextMonday)).ceremony).toEqual(ceremony);
  // The second look finds the stored result and tells nothing again. Last week's seeded result
  // brought no notice either, so this is the only one.
  expect(await told(ana, 'promotion')).toHaveLength(1);
  await acknowledge(nextMonday);
  expect(await board(ana, nextMonday)).not.toHaveProperty('ceremony');
});

test('the boards stay quick among ten thousand people, whom the viewer all follows', async () => {
  const ana = await service.askAs('ana');
  for (let index = 0; index < 10_000; index += 1) {
    // A hash that isn't null keeps these people out of the demo community, so they don't fill
    // empty seats.
    const { id } = service.data
      .table(people)
      .insert({ ...NEW_PERSON, username: `p${index}`, email: '', passwordHash: 'x' });
    service.data.table(follows).insert({ followerId: 1, followedId: id, accepted: true });
    const values = { ...NEW_RUN, distanceM: 5000 + index, durationS: 1800, createdAt: now() };
    service.data.table(runs).insert({ ...values, date: today, personId: id });
  }
  for (const name of ['me', 'friends', 'runners'] as const) {
    const cost = await costOf(async () => {
      const { standings } = (await ana(`GET /api/leagues/${name}/?date=${today}`)).body;
      // The hundred best, and the viewer if they rank below them.
      expect(standings.length).toBeLessThanOrEqual(101);
    });
    expect(cost).toBeLessThan(1000);
  }
});
