/** @jest-environment node */
import { addDays, dayOf, now } from '../../clock';
import { testService, type TestService } from '../../testService';
import { people } from '../people/records';
import { coachLinks } from './records';

/**
 * Taken from the service itself, so the type of a signed-in request follows any change there.
 */
type Ask = Awaited<ReturnType<TestService['askAs']>>;

let service: TestService;
let ana: Ask;
let ben: Ask;
let coach: Ask;
let rosa: number;
// Each test gets a fresh service, since they end, restart and remove things that would disturb one
// another.
beforeEach(async () => {
  service = await testService();
  [ana, ben, coach] = (await Promise.all(['ana', 'ben', 'coach'].map(service.askAs))) as [Ask, Ask, Ask];
  // Rosa is needed only by her id, as somebody who is no client of this coach.
  rosa = (await coach('GET /api/coaching/find-coach/?q=rosa')).body[0].id;
});
afterEach(() => service.stop());

const today = dayOf(now());
/**
 * Client 1 is Ana, who reads the results in these tests. With the recurrence "none" the 8
 * occurrences are ignored and one session is booked. A test changes single fields through `book`.
 */
const BOOKING = {
  client: 1,
  scheduled_at: `${today}T18:00:00`,
  duration_minutes: 60,
  session_type: 'strength',
  location: '',
  notes: '',
  recurrence: 'none',
  occurrences: 8,
};

/**
 * Returns one session for a single booking but an array for a series, as the route does.
 */
const book = async (about: object = {}) => (await coach('POST /api/coaching/sessions/', { ...BOOKING, ...about })).body;

/**
 * Books a session with one exercise and returns helpers bound to it. Nothing is started yet: tests
 * that need a live session send the status themselves.
 */
async function bookedWithSquats(about: object = {}) {
  const { id } = await book(about);
  const [squat] = (await coach('GET /api/coaching/exercises/search/?q=tempo%20squat&scope=mine')).body;
  const { body: exercise } = await coach(`POST /api/coaching/sessions/${id}/exercises/`, {
    session: String(id),
    exercise: squat.id,
  });
  const path = `/api/coaching/sessions/${id}/` as const;
  // Leaving out the weight means 40 kg. Passing null is kept as null, so `log(3, null, null)`
  // takes back a set, with no reps and not completed.
  const log = (set_number: number, reps_actual: number | null, weight_kg_actual: number | null = 40) =>
    coach(`POST ${path}exercises/${exercise.id}/sets/`, {
      set_number,
      reps_actual,
      weight_kg_actual,
      is_completed: reps_actual !== null,
    });
  const live = async (ask = ana) => (await ask(`GET ${path}live/`)).body;
  return { path, log, live, exercise, exerciseId: squat.id as number };
}

// Follows one session from start to restart and checks after each step that the workout, the
// history and the league agree with the sets that stand.
test('a session counts once, whatever is sent twice, and follows what the coach corrects', async () => {
  const { exercise, exerciseId, live, log, path } = await bookedWithSquats();
  expect(exercise).toMatchObject({ displayName: 'Tempo Squat', sets: 3, reps: 10, restSec: 60, weightKg: 0 });
  // Only today's points are kept, because the demo data may hold earlier ones for the same
  // exercise.
  const history = async () => {
    const points = (await ana(`GET /api/coaching/progress/history/?exercise_id=${exerciseId}`)).body;
    return points.filter((one: { date: string }) => one.date === today);
  };
  const workoutCount = async () => (await ana('GET /api/workouts/')).body.count;
  const before = await workoutCount();

  const started = (await coach(`PATCH ${path}`, { status: 'live' })).body;
  // A repeated start changes nothing, not even the moment of the start, so both answers are equal.
  expect((await coach(`PATCH ${path}`, { status: 'live' })).body).toEqual(started);
  // Set 1 is sent twice. The number of the set identifies it, so 9 reps replace the 10 and no
  // extra set appears.
  for (const reps of [10, 9]) await log(1, reps);
  await log(2, 8, 42.5);
  await log(3, 8);
  // The third set is withdrawn: it stays in the list as not completed and must not count below.
  await log(3, null, null);
  expect(await live()).toMatchObject({
    viewerRole: 'client',
    startedAt: expect.stringMatching(/Z$/),
    stats: null,
    exercises: [{ isCompleted: false, loggedSets: [{ repsActual: 9 }, { repsActual: 8 }, { isCompleted: false }] }],
  });
  // While the session is live the client has no workout from it yet. Only completing it makes one.
  expect(await workoutCount()).toBe(before);

  const ended = (await coach(`PATCH ${path}`, { status: 'completed' })).body;
  // The start of a phone that was out of reach.
  await coach(`PATCH ${path}`, { status: 'live' });
  // The late start must not reopen the session, and the second end must not move the time of the
  // first.
  expect((await coach(`PATCH ${path}`, { status: 'completed' })).body).toEqual(ended);
  // 9 reps of 40 kg and 8 of 42.5 kg make 360 + 340 = 700. Two of three planned sets are done, so
  // the exercise itself isn't completed.
  expect((await live(coach)).stats).toEqual({
    exercisesCompleted: 0,
    exercisesTotal: 1,
    totalSetsCompleted: 2,
    totalVolumeKg: 700,
  });
  expect(await workoutCount()).toBe(before + 1);
  const [workout] = (await ana('GET /api/workouts/')).body.results;
  expect(workout.title).toBe('Strength with Martin');
  expect(await history()).toMatchObject([{ totalVolumeKg: 700, setsCompleted: 2, sourceType: 'session' }]);

  // A correction after the end reaches the history and the workout without another completion: 360
  // + 10 × 42.5 = 785.
  await log(2, 10, 42.5);
  expect(await history()).toMatchObject([{ totalVolumeKg: 785, setsCompleted: 2 }]);
  expect((await ana(`GET /api/workouts/${workout.id}/`)).body.exercises).toMatchObject([
    { sets: 2, done_sets: [1, 2], template_sets: [{ reps: 9 }, { reps: 10, weight_kg: 42.5 }] },
  ]);
  const { today: points } = (await ana(`GET /api/leagues/me/?date=${today}`)).body;
  // Entries for readiness are set aside. What remains must be a single one, although the session
  // was ended twice and corrected since.
  const trainings = points.entries.filter((entry: { source: string }) => entry.source !== 'readiness');
  expect(trainings).toMatchObject([{ source: 'coached' }]);

  const restarted = (await coach(`PATCH ${path}`, { action: 'restart' })).body;
  expect(restarted).toMatchObject({ status: 'live', endedAt: null });
  // A restart takes back both the workout and the point in the history, so the count is where it
  // began.
  expect([await workoutCount(), await history()]).toEqual([before, []]);
  await log(1, 5);
  await coach(`PATCH ${path}`, { status: 'completed' });
  // Only the new set counts, 5 × 40 = 200. Were the old sets kept through the restart, the volume
  // would be higher.
  expect([await workoutCount(), await history()]).toMatchObject([before + 1, [{ totalVolumeKg: 200 }]]);
});

test('what arrives late took place when the coach did it, but never later than now', async () => {
  const { exercise, live, path } = await bookedWithSquats();
  // Gives a moment so many minutes from now, with negative numbers for the past.
  const at = (minutes: number) => new Date(Date.now() + minutes * 60_000).toISOString();
  // The end lies an hour ahead, as from a phone whose clock is wrong, while the start and the set
  // lie in the past and must be kept exactly.
  const [start, set, end] = [at(-50), at(-40), at(60)];
  await coach(`PATCH ${path}`, { status: 'live', happened_at: start });
  await coach(`POST ${path}exercises/${exercise.id}/sets/`, { set_number: 1, reps_actual: 8, happened_at: set });
  await coach(`PATCH ${path}`, { status: 'completed', happened_at: end });
  const seen = await live();
  expect(seen).toMatchObject({ startedAt: start, exercises: [{ loggedSets: [{ completedAt: set }] }] });
  // Both are UTC strings of the same shape, so comparing them as text compares the moments.
  expect(seen.endedAt < end).toBe(true);
  // A moment that can't be read is refused, not replaced by the present.
  expect((await coach(`PATCH ${path}`, { happened_at: 'soon' })).status).toBe(400);
});

test('what the client made of the workout stays theirs', async () => {
  const { log, path } = await bookedWithSquats();
  // The set is logged and the session completed without ever having been live, which is allowed.
  await log(1, 10);
  await coach(`PATCH ${path}`, { status: 'completed' });
  const [workout] = (await ana('GET /api/workouts/')).body.results;
  const [own] = (await ana('GET /api/exercises/?mine=true')).body.results;
  // Ana adds an exercise of her own to the workout that came from the session.
  await ana(`POST /api/workouts/${workout.id}/add_exercises/`, { exercise_ids: [own.id] });
  // The coach's correction must change the session's item to 12 reps and leave Ana's own item in
  // place.
  await log(1, 12);
  expect((await ana(`GET /api/workouts/${workout.id}/`)).body.exercises).toMatchObject([
    { reps: 12 },
    { exercise_id: own.id },
  ]);

  await ana(`DELETE /api/workouts/${workout.id}/`);
  // Once Ana has deleted the workout, neither a corrected set nor another completion may bring it
  // back.
  await log(1, 11);
  await coach(`PATCH ${path}`, { status: 'completed' });
  expect((await ana(`GET /api/workouts/${workout.id}/`)).status).toBe(404);
  // The old workout is gone by its id, and this makes sure that no copy with the same title has
  // taken its place.
  expect((await ana('GET /api/workouts/')).body.results[0].title).not.toBe(workout.title);
});

test('what the client trains after the session stays theirs, whatever the coach corrects', async () => {
  const { log, path } = await bookedWithSquats();
  await log(1, 10);
  await coach(`PATCH ${path}`, { status: 'completed' });
  const [{ id: workout_id }] = (await ana('GET /api/workouts/')).body.results;
  const [own] = (await ana('GET /api/exercises/?mine=true')).body.results;
  await ana(`POST /api/workouts/${workout_id}/add_exercises/`, { exercise_ids: [own.id] });
  const itemIds = async () =>
    (await ana(`GET /api/workouts/${workout_id}/`)).body.exercises.map(({ id }: { id: string }) => id);
  // The item from the session comes first and the one Ana added second. Both ids are remembered,
  // because they have to survive the corrections.
  const [squats, workout_exercise_id] = await itemIds();
  const set = { workout_id, workout_exercise_id, set_number: 1, reps: 7, weight_kg: 5, date: today };
  // Ana trains her own exercise in this workout, 7 reps, recorded by herself and not through the
  // session.
  await ana('POST /api/workout-session-sets/', { ...set, is_completed: true });
  const trained = async () =>
    (await ana(`GET /api/workout-sessions/?date=${today}`)).body.sessions
      .flatMap((one: { effectiveSets: object[] }) => one.effectiveSets)
      .map(({ reps }: { reps: number }) => reps);

  // Corrected twice, so that an item replaced at each correction would show by a changed id.
  for (const reps of [11, 12]) await log(1, reps);
  // The session's set follows the last correction, 12 reps, next to Ana's own 7.
  expect([await itemIds(), await trained()]).toEqual([
    [squats, workout_exercise_id],
    [12, 7],
  ]);
  // The restart takes away only what the session brought. The workout stays, as it still holds
  // Ana's exercise and her set.
  await coach(`PATCH ${path}`, { action: 'restart' });
  expect([await itemIds(), await trained()]).toEqual([[workout_exercise_id], [7]]);
});

test('a series keeps its time of day when the clocks change', async () => {
  // Across the changes of the United States and of Europe.
  const series = await book({ scheduled_at: '2027-03-07T02:30:00', recurrence: 'weekly', occurrences: 4 });
  // At 02:30 clocks skip ahead in New York on March 14 and in Berlin on March 28, so a time
  // computed in either zone would come out shifted on that day.
  expect(series.map(({ scheduledAt }: { scheduledAt: string }) => scheduledAt)).toEqual([
    '2027-03-07T02:30:00',
    '2027-03-14T02:30:00',
    '2027-03-21T02:30:00',
    '2027-03-28T02:30:00',
  ]);
  // Two weeks on, past the autumn changes on October 31 in Europe and November 7 in the United
  // States.
  const every = await book({ scheduled_at: '2027-10-24T07:00:00', recurrence: 'biweekly', occurrences: 2 });
  expect(every[1].scheduledAt).toBe('2027-11-07T07:00:00');
  const times = (await coach('GET /api/coaching/sessions/')).body.map(
    (one: { scheduledAt: string }) => one.scheduledAt,
  );
  // The coach's list is in order of time. Times of this fixed shape sort as text, and `toSorted`
  // makes a copy, so the list is compared with its own unsorted state.
  expect(times).toEqual(times.toSorted());
});

// A day that 2027 lacks, a month and an hour out of range, midnight written as 24:00, and a date
// without a time. Each is refused when booking and also when moving a session.
test.each(['2027-02-29T09:00:00', '2027-13-01T09:00:00', '2027-05-04T25:00:00', '2027-05-04T24:00:00', '2027-05-04'])(
  'no session takes place on %s',
  async (scheduled_at) => {
    const refused = await coach('POST /api/coaching/sessions/', { ...BOOKING, scheduled_at });
    expect(refused).toMatchObject({ status: 400, body: { detail: expect.any(String) } });
    const { id } = await book();
    expect((await coach(`PATCH /api/coaching/sessions/${id}/`, { scheduled_at })).status).toBe(400);
  },
);

test('a coach reaches only those whom they coach now', async () => {
  const { exercise, exerciseId, path } = await bookedWithSquats();
  const [plan] = (await coach('GET /api/coaching/plans/')).body;
  // What a coach can ask about a client, for any id, so the same list serves for strangers and for
  // real clients.
  const requests = (client: number) =>
    [
      ['POST /api/coaching/sessions/', { ...BOOKING, client }],
      [`POST /api/coaching/plans/${plan.id}/assign/`, { client_id: client, start_date: null }],
      [`GET /api/coaching/progress/exercises/?client_id=${client}`],
      [`GET /api/coaching/progress/history/?exercise_id=${exerciseId}&client_id=${client}`],
      [`GET /api/coaching/progress/suggest/?exercise_id=${exerciseId}&client_id=${client}`],
      [`GET /api/coaching/progress/weight/?client_id=${client}`],
      [`GET /api/coaching/progress/running/?client_id=${client}`],
      [`GET /api/coaching/progress/nutrition/?client_id=${client}`],
    ] as const;
  // Reading comes first, since it is the one request the client may make and the slices below rely
  // on that place. The removal comes last, so that it can't take the session from the requests
  // before it.
  const ofSession = [
    [`GET ${path}live/`],
    [`PATCH ${path}`, { status: 'live' }],
    [`POST ${path}exercises/`, { exercise: exerciseId }],
    [`PATCH ${path}exercises/${exercise.id}/`, { sets: 4 }],
    [`POST ${path}exercises/${exercise.id}/sets/`, { set_number: 1 }],
    [`DELETE ${path}exercises/${exercise.id}/`],
    [`DELETE ${path}`],
  ] as const;
  // Sends the requests one by one and returns the distinct statuses, so `[403]` means that every
  // single one was refused.
  const statuses = async (ask: Ask, wanted: readonly (readonly [`${string} ${string}`, object?])[]) => {
    const answers = [];
    for (const [request, body] of wanted) answers.push((await ask(request, body)).status);
    return [...new Set(answers)];
  };

  // Somebody who is no client, one who has only asked, and nobody at all.
  const kofi = (await coach('GET /api/users/kofi/')).body.id;
  // An id without an account gets the same 403 as a real person, so the answer doesn't reveal who
  // exists.
  for (const id of [rosa, kofi, 999_999]) expect(await statuses(coach, requests(id))).toEqual([403]);
  // Ben is a client of the same coach, which gives him no access to Ana's data or her session.
  expect(await statuses(ben, [...requests(1), ...ofSession])).toEqual([403]);
  // The client follows the session, and changes nothing.
  expect(await statuses(ana, ofSession.slice(0, 1))).toEqual([200]);
  expect(await statuses(ana, ofSession.slice(1))).toEqual([403]);

  const links = service.data.table(coachLinks);
  // Ana's link is removed in the table while her session still exists.
  links.remove(links.find((link) => link.clientId === 1)!.id);
  // The link is checked at each request: without it the coach is shut out even from the session
  // they booked themselves.
  expect(await statuses(coach, [...requests(1), ...ofSession])).toEqual([403]);
  const left = (await coach('GET /api/coaching/sessions/')).body.map((one: { client: number }) => one.client);
  expect(left).not.toContain(1);
});

test('clients hear of what is booked, moved and cancelled ahead of them', async () => {
  // Pairs of title and route for notices about sessions only, the newest first.
  const told = async () =>
    (await ana('GET /api/notifications/')).body.results
      .filter((one: { type: string }) => one.type.startsWith('coach_session'))
      .map(({ data, title }: { data: { route: string }; title: string }) => [title, data.route]);
  const route = '/(tabs)/profile/my_sessions';
  const [{ id }] = await book({ recurrence: 'weekly', occurrences: 4 });
  await coach(`PATCH /api/coaching/sessions/${id}/`, { scheduled_at: `${addDays(today, 1)}T07:00:00` });
  // A change of place alone tells nobody, which is why the list below has no line for it.
  await coach(`PATCH /api/coaching/sessions/${id}/`, { location: 'Outside' });
  await coach(`PATCH /api/coaching/sessions/${id}/`, { status: 'cancelled' });
  await coach(`PATCH /api/coaching/sessions/${id}/`, { status: 'upcoming' });
  // Four notices for five requests. The series of four sessions was announced once, not four
  // times.
  expect(await told()).toEqual([
    ['Your session with coach takes place after all', route],
    ['coach cancelled your session', route],
    ['coach moved your session', route],
    ['coach booked 4 sessions with you', route],
  ]);
  // Booked three days back, so there is nothing ahead to announce and the number stays at 4.
  await book({ scheduled_at: `${addDays(today, -3)}T07:00:00` });
  expect(await told()).toHaveLength(4);
});

test('a session also ends with a client who has never signed in', async () => {
  // Emil exists in the table of people but has no account in use. Ending his session still has to
  // write his training and work out his level.
  const emil = service.data.table(people).find(({ username }) => username === 'emil')!;
  const { log, path } = await bookedWithSquats({ client: emil.id });
  await coach(`PATCH ${path}`, { status: 'live' });
  await log(1, 8);
  expect((await coach(`PATCH ${path}`, { status: 'completed' })).status).toBe(200);
});

test('a client can ask for what lies ahead with only the latest that have passed', async () => {
  // Splits the answer by status and keeps its order. Only "upcoming" counts as ahead here.
  const idsOf = async (query = '') => {
    const sessions: { id: number; status: string }[] = (await ana(`GET /api/coaching/my-sessions/${query}`)).body;
    const isAhead = ({ status }: { status: string }) => status === 'upcoming';
    const ids = (some: typeof sessions) => some.map(({ id }) => id);
    return { past: ids(sessions.filter((one) => !isAhead(one))), ahead: ids(sessions.filter(isAhead)) };
  };
  const all = await idsOf();
  // With two or fewer past sessions the limit below would leave nothing out and prove nothing.
  expect(all.past.length).toBeGreaterThan(2);
  // The two that remain are the last of the list, thus the latest, and what lies ahead is
  // untouched by the limit.
  expect(await idsOf('?past=2')).toEqual({ past: all.past.slice(-2), ahead: all.ahead });
});
