/** @jest-environment node */
import { addDays, dayOf, mondayOf, now } from '../../clock';
import { testService, type TestService } from '../../testService';
import { people } from '../people/records';

const today = dayOf(now());
/**
 * The body of a valid run, 5 km in 25 minutes, with names as the client sends them. Tests override
 * just the fields that they are about.
 */
const run = (fields: object = {}) => ({
  date: today,
  distance_m: 5000,
  duration_s: 1500,
  run_type: 'easy',
  ...fields,
});

type Ask = Awaited<ReturnType<TestService['askAs']>>;
let service: TestService;
let ben: Ask;
// All tests share one service and its data, so those that count runs or records sign in a newcomer
// of their own.
beforeAll(async () => {
  service = await testService();
  ben = await service.askAs('ben');
});
afterAll(() => service.stop());

/** Somebody who has never run. */
async function newcomer(username: string) {
  // Copies person 1 without the id, so that the table gives the new row its own. The test data has
  // to hold that person.
  const { id, ...ana } = service.data.table(people).get(1)!;
  service.data.table(people).insert({ ...ana, username });
  return service.askAs(username);
}
/**
 * Returns only the body, so a refused run shows up in what the test expects of it later and not
 * here.
 */
const log = async (ask: Ask, fields?: object) => (await ask('POST /api/running/runs/', run(fields))).body;
const listed = async (ask: Ask) => (await ask('GET /api/running/runs/?days=365')).body;

test('a run sets records over the distances that it holds', async () => {
  const ask = await newcomer('recorder');
  // The best five kilometres in a row are the first five: 310 + 300 + 290 + 280 + 270 = 1450,
  // against 1470 for the last five. The best single one is 270. The pace comes from the whole run:
  // 1810 s over 6.1 km rounds to 297.
  const splits = [310, 300, 290, 280, 270, 330];
  const first = await log(ask, { source: 'gps', distance_m: 6100, duration_s: 1810, splits });
  expect(first).toMatchObject({ isFirstRun: true, merged: false, paceSPerKm: 297, splits });
  expect(first.newPrs).toEqual([
    { kind: 'fastest_1k', value: 270, previous: null },
    { kind: 'fastest_5k', value: 1450, previous: null },
    { kind: 'longest_run', value: 6100, previous: null },
  ]);

  // Without splits only the whole run counts, with the time that it took, and a walk never does.
  expect((await log(ask, { distance_m: 5200, duration_s: 1455 })).newPrs).toEqual([]);
  // The 5200 m run before this took 1455 s, too slow for the 1450 to beat, although its pace would
  // give about 1399 s over 5 km. This one takes 1414 s in all and so sets the record.
  expect(await log(ask, { distance_m: 5050, duration_s: 1414 })).toMatchObject({
    isFirstRun: false,
    newPrs: [{ kind: 'fastest_5k', value: 1414, previous: 1450 }],
  });
  // At 20 km this would be the longest run by far if walks counted.
  expect((await log(ask, { distance_m: 20_000, duration_s: 14_000, run_type: 'walk' })).newPrs).toEqual([]);
});

test('a run that is sent again is saved once, and says what it said at first', async () => {
  await newcomer('repeater');
  const { access } = await service.signIn('repeater');
  // Goes to the app directly in order to set its own idempotency key, the same for both requests.
  const send = async () => {
    const headers = { authorization: `Bearer ${access}`, 'idempotency-key': 'one-and-the-same' };
    return (await service.app.inject({ method: 'POST', url: '/api/running/runs/', headers, body: run() })).json();
  };
  const first = await send();
  // The repeated answer still says that this is the first run, although one is stored by then.
  // Only `merged` differs.
  expect(await send()).toEqual({ ...first, merged: true });
  expect(first).toMatchObject({ merged: false, isFirstRun: true });
  expect(await listed(service.askWith(access))).toHaveLength(1);
});

describe('runs from a watch', () => {
  // An undefined run type replaces the default and is then dropped from the JSON, so an import
  // says nothing of its type unless a test does.
  const imported = (external_id: string, fields: object = {}) =>
    run({ external_id, avg_hr: 150, elevation_gain_m: 12, run_type: undefined, ...fields });
  const sync = async (ask: Ask, ...runs: object[]) => (await ask('POST /api/running/runs/import/', { runs })).body;

  test('come in once, and stay away once they are deleted', async () => {
    const ask = await newcomer('synced');
    const runs = [imported('a'), imported('b', { date: addDays(today, -40), run_type: 'walk' })];
    // The empty objects match any record, so this checks only that there are two of them.
    expect(await sync(ask, ...runs)).toMatchObject({ created: 2, newPrs: [{}, {}] });
    expect(await sync(ask, ...runs)).toEqual({ created: 0, newPrs: [] });
    const [latest, walk] = await listed(ask);
    expect([latest, walk]).toMatchObject([{ source: 'health', externalId: 'a', runType: 'easy' }, { runType: 'walk' }]);
    // Arrays must have the same length to match, so this also proves that the walk of 40 days ago
    // caused no notification.
    expect((await ask('GET /api/notifications/')).body.results).toMatchObject([
      { type: 'activity_complete', targetType: 'run', targetId: latest.id },
    ]);

    // The next sync sends the deleted run again. Nothing may be created, and only the walk is
    // left.
    expect((await ask(`DELETE /api/running/runs/${latest.id}/`)).status).toBe(204);
    expect(await sync(ask, ...runs)).toMatchObject({ created: 0 });
    expect(await listed(ask)).toHaveLength(1);
  });

  test('become one with what the runner saves of them, whichever comes first', async () => {
    const ask = await newcomer('merger');
    await sync(ask, imported('a', { distance_m: 5120 }));
    const [{ id }] = await listed(ask);
    // The merged run keeps the id, external id and heart rate of the import, but takes distance
    // and type from what the runner saved: 5000 m, not 5120.
    const merged = { id, externalId: 'a', avgHr: 150, distanceM: 5000, runType: 'tempo' };
    expect(await log(ask, { run_type: 'tempo', notes: 'Windy' })).toMatchObject({
      ...merged,
      merged: true,
      notes: 'Windy',
    });
    // The second run of that day is another one.
    const second = await log(ask, { source: 'gps' });
    expect(second).toMatchObject({ merged: false, avgHr: null });
    // Nothing is created for either: `a` is known already, and `c` joins the second run, which had
    // no external id yet. That run keeps its source, `gps`.
    expect(await sync(ask, imported('a'), imported('c'))).toMatchObject({ created: 0 });
    expect(await listed(ask)).toMatchObject([{ id: second.id, externalId: 'c', avgHr: 150, source: 'gps' }, merged]);
  });
});

test('a run is its runner’s alone', async () => {
  const [ask, other] = [await newcomer('owner'), await newcomer('other')];
  const shoe = (await other('POST /api/running/shoes/', { name: 'Not yours' })).body.id;
  const { id } = await log(ask, {
    source: 'gps',
    route: [
      [41.9, -87.6],
      [41.91, -87.61],
    ],
  });
  expect(await other(`PATCH /api/running/runs/${id}/`, { route: [] })).toMatchObject({ status: 404 });
  expect(await other(`DELETE /api/running/runs/${id}/`)).toMatchObject({ status: 404 });
  expect(await ask(`PATCH /api/running/shoes/${shoe}/`, { retired: true })).toMatchObject({ status: 404 });
  // Somebody else's shoe makes the body wrong, hence 400, while somebody else's run or shoe in the
  // path isn't found at all.
  expect(await ask('POST /api/running/runs/', run({ shoe }))).toMatchObject({ status: 400 });
  expect(await listed(other)).toEqual([]);
  expect(await listed(ask)).toHaveLength(1);
});

// Each row spoils one field of a valid run. The duration of 300 s is refused because over the
// default 5 km it means 60 s per kilometre, and the first date is a day that no calendar has.
test.each([
  { date: '2026-02-30' },
  { date: addDays(today, 3) },
  { distance_m: 0 },
  { distance_m: null },
  { duration_s: -5 },
  { duration_s: 300 },
  { run_type: 'swim' },
  { effort: 11 },
  { route: [[91, 0]] },
  { route: [[1, 2, 3]] },
  { splits: ['x'] },
])('refuses a run with %j', async (fields) => {
  // Ben may have runs already, so the list is compared with itself from before the request and not
  // with an empty one.
  const before = await listed(ben);
  const answer = await ben('POST /api/running/runs/', run(fields));
  expect(answer).toMatchObject({ status: 400, body: { detail: expect.any(String) } });
  expect(await listed(ben)).toEqual(before);
});

test('sums the runs up', async () => {
  const ask = await newcomer('summed');
  const monday = mondayOf(today);
  // Counts back from this week's Monday, so the runs fall into the same weeks whatever day the
  // test runs on, and the current week stays empty.
  const weeksAgo = (weeks: number) => addDays(monday, -7 * weeks);
  await log(ask, { date: weeksAgo(1), distance_m: 10_000, duration_s: 3000, run_type: 'long' });
  await log(ask, { date: weeksAgo(2), distance_m: 2000, duration_s: 500 });
  await log(ask, { date: weeksAgo(2), distance_m: 4040, duration_s: 1212 });
  await log(ask, { date: weeksAgo(4), distance_m: 3000, duration_s: 840, run_type: 'race' });
  await log(ask, { date: weeksAgo(4), distance_m: 9000, duration_s: 6000, run_type: 'walk' });
  // Lies outside the twelve weeks of the chart, but still gives the longest distance, 12.34 km.
  await log(ask, { date: weeksAgo(30), distance_m: 12_340, duration_s: 4000, run_type: 'tempo' });

  const { body } = await ask('GET /api/running/runs/summary/');
  expect(body.weeklyVolume).toHaveLength(12);
  // Two weeks ago 2000 and 4040 m make 6.04 km, shown as 6. Four weeks ago only the 3 km race
  // counts, not the 9 km walk.
  expect(body.weeklyVolume.slice(-5)).toEqual([
    { weekStart: weeksAgo(4), distanceKm: 3 },
    { weekStart: weeksAgo(3), distanceKm: 0 },
    { weekStart: weeksAgo(2), distanceKm: 6 },
    { weekStart: weeksAgo(1), distanceKm: 10 },
    { weekStart: monday, distanceKm: 0 },
  ]);
  // The 2000 m run has a pace of 250 but is passed over, so that week's best is 1212 s over 4.04
  // km, which is 300. The week without runs has no entry, unlike in the volume.
  expect(body.paceTrend).toEqual([
    { weekStart: weeksAgo(4), bestPaceSPerKm: 280 },
    { weekStart: weeksAgo(2), bestPaceSPerKm: 300 },
    { weekStart: weeksAgo(1), bestPaceSPerKm: 300 },
  ]);
  // The streak is made of the last two full weeks: the empty week before them breaks it, and the
  // current one, still empty, doesn't end it.
  expect(body).toMatchObject({
    records: { longestKm: 12.34, bestPaceSPerKm: 280 },
    streak: { currentWeeks: 2, longestWeeks: 2 },
    typeSplit: { easy: 6, long: 10, race: 3 },
  });
  const { week } = (await ask('POST /api/running/plan/setup/', { goal_type: 'fitness', client_date: today })).body;
  // The summary and the plan must give the same estimate for 5 km.
  expect((await ask('GET /api/running/runs/summary/')).body.records.est5kS).toBe(week.est5KS);
});

test('counts a shoe’s kilometres from its runs', async () => {
  const ask = await newcomer('walker');
  const { id } = (await ask('POST /api/running/shoes/', { name: ' Red ones ' })).body;
  const { id: runId } = await log(ask, { shoe: id, distance_m: 12_600, duration_s: 4000 });
  await log(ask, { shoe: id });
  await ask(`PATCH /api/running/shoes/${id}/`, { retired: true });
  const shoe = { id, name: 'Red ones', lifespanKm: 700, retired: true };
  // 12.6 and 5 km make 17.6, rounded to 18. Once the longer run is deleted 5 are left, and being
  // retired changes nothing in the count.
  expect((await ask('GET /api/running/shoes/')).body).toEqual([{ ...shoe, totalKm: 18 }]);
  await ask(`DELETE /api/running/runs/${runId}/`);
  expect((await ask('GET /api/running/shoes/')).body).toEqual([{ ...shoe, totalKm: 5 }]);
});

test('an unchanged list isn’t sent again', async () => {
  const { access } = await service.signIn('ana');
  const read = (etag?: string) =>
    service.app.inject({
      url: '/api/running/runs/?days=365',
      headers: { authorization: `Bearer ${access}`, 'accept-encoding': 'gzip', ...(etag && { 'if-none-match': etag }) },
    });
  const first = await read();
  const again = await read(String(first.headers.etag));
  expect([first.statusCode, first.headers['content-encoding']]).toEqual([200, 'gzip']);
  expect([again.statusCode, again.rawPayload.length]).toEqual([304, 0]);
  // A new run changes the list, so the old tag no longer matches and the whole list is sent again.
  await log(service.askWith(access));
  expect((await read(String(first.headers.etag))).statusCode).toBe(200);
});

test('a list sketches the ways of its runs when asked to, and a run itself has all of it', async () => {
  const ana = await service.askAs('ana');
  const list = (await ana('GET /api/running/runs/?days=365&route=outline')).body as {
    id: string;
    date: string;
    isOutline?: boolean;
    route: unknown[];
  }[];
  const sketched = list.filter(({ isOutline }) => isOutline);
  // Relies on the test data, where Ana has to have more than twenty runs with a route.
  expect(sketched.length).toBeGreaterThan(20);
  // The sketches differ in detail: the first of the list has 60 points and the last only 2.
  expect([sketched[0]!.route.length, sketched.at(-1)!.route.length]).toEqual([60, 2]);
  // Takes the run with the barest sketch, so that more than ten points can't have come from the
  // outline.
  const whole = (await ana(`GET /api/running/runs/${sketched.at(-1)!.id}/`)).body;
  expect(whole.route.length).toBeGreaterThan(10);
  expect(whole.elevationProfile).toBeDefined();
  const ben = await service.askAs('ben');
  expect(await ben(`GET /api/running/runs/${whole.id}/`)).toMatchObject({ status: 404 });
});
