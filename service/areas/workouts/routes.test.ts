/** @jest-environment node */
import { exercises } from '../exercises/records';
import { testService, type TestService } from '../../testService';

type Ask = Awaited<ReturnType<TestService['askAs']>>;
type Item = Record<string, unknown> & { id: string; exercise_id: string; exercise: { name: string } };

let service: TestService;
let ana: Ask;
let ben: Ask;
let coach: Ask;
let squat: string;
let plank: string;
// One service and its data serve all tests here, so each test makes a workout of its own and
// compares counts with what was there before.
beforeAll(async () => {
  service = await testService();
  [ana, ben, coach] = (await Promise.all(['ana', 'ben', 'coach'].map(service.askAs))) as [Ask, Ask, Ask];
  // The service has to start with both exercises in its table; a missing name fails here and not
  // in some test.
  const idOf = (name: string) => service.data.table(exercises).find((one) => one.name === name)!.id;
  [squat, plank] = [idOf('Back Squat'), idOf('Plank')];
});
afterAll(() => service.stop());

/** A new workout of Ana's with squats, a plank and squats again. */
async function newWorkout(title = 'Legs') {
  // The path ends in a slash, so tests append the rest of a route directly.
  const path = `/api/workouts/${(await ana('POST /api/workouts/', { title })).body.id}/` as const;
  const { body } = await ana(`POST ${path}add_exercises/`, { exerciseIds: [squat, plank, squat] });
  return { path, items: body.exercises as Item[] };
}
const idsOf = ({ body }: Awaited<ReturnType<Ask>>) => body.exercises.map((item: Item) => item.id);

describe('replacing the whole list', () => {
  test('keeps items, their sets and whatever is not said, in the order of the list', async () => {
    const { path, items } = await newWorkout();
    const [first, second, third] = items.map((item) => item.id);
    // The item has no sets yet, so set 1 is filled in with the item's zeros before set 2 takes
    // these values.
    await ana(`PUT ${path}exercise-items/${third}/template-sets/2/`, { reps: 5, weight_kg: 60 });
    // The third item moves to the front, the second is left out and so removed, and the first
    // names its id as a number, which has to find the same item. The `order` of 2 contradicts the
    // place in the list on purpose of the check below.
    const { body } = await ana(`PUT ${path}exercises/`, [
      { workout_exercise_id: third, exercise_id: squat, order: 2, sets: 2, reps: 8, weight_kg: 57.5, notes: 'Deep' },
      { workout_exercise_id: Number(first), exercise_id: squat, order: 0 },
    ]);
    // The last item was sent as nothing but its ids and order, so its zeros and empty notes are
    // what it had before.
    expect(body.exercises).toMatchObject([
      { id: third, order: 0, sets: 2, reps: 8, weight_kg: 57.5, weightKg: 57.5, notes: 'Deep' },
      { id: first, order: 1, sets: 0, notes: '' },
    ]);
    // Replacing the list writes the targets of an item and leaves its single sets alone: 8 reps at
    // 57.5 reach neither of them.
    expect(body.exercises[0].template_sets).toEqual([
      { set_number: 1, reps: 0, weight_kg: 0 },
      { set_number: 2, reps: 5, weight_kg: 60 },
    ]);
    expect(idsOf(await ana(`GET ${path}`))).not.toContain(second);
  });

  test('gives an element without a known id the item of its exercise that nothing else names', async () => {
    const { path, items } = await newWorkout();
    const [first, second, third] = items.map((item) => item.id);
    // Sends pairs of exercise and item id and returns the ids in their new order. A pair without
    // an id leaves the key out of the JSON.
    const put = async (...list: [exercise: string, id?: string][]) =>
      idsOf(
        await ana(
          `PUT ${path}exercises/`,
          list.map(([exercise_id, workout_exercise_id]) => ({ exercise_id, workout_exercise_id })),
        ),
      );

    // Named ids are claimed first, in a pass of their own. So the last element gets `first`, and
    // the bare squat before it is left with `third`. A single pass would have given `first` to the
    // bare one.
    expect(await put([squat], [plank], [squat, first])).toEqual([third, second, first]);
    // The same id twice, as an app sends it that mixes up two of the same exercise, loses none of them.
    expect(await put([squat, first], [squat, first], [plank, 'optimistic-7-2'])).toEqual([first, third, second]);
    // A new one is kept when it comes again before the app has heard of its id.
    const [, , , added] = await put([squat, first], [squat, third], [plank, second], [plank]);
    // All three named items are taken, so the bare plank can only match the one added by the
    // request before. Otherwise each repeat would add another plank.
    expect(await put([squat, first], [squat, third], [plank, second], [plank])).toEqual([first, third, second, added]);
  });

  test('changes nothing when one element is wrong', async () => {
    const { path, items } = await newWorkout();
    // A negative number and a missing exercise id fail while the body is read. The last id can be
    // read but belongs to no exercise, so the lookup in `replace` answers 404.
    for (const [wrong, status] of [
      [{ exercise_id: squat, reps: -1 }, 400],
      [{ sets: 3 }, 400],
      [{ exercise_id: 'draft-1' }, 404],
    ] as const) {
      // The valid first element alone would already drop two of the three items, which makes a
      // half-done replacement visible.
      expect((await ana(`PUT ${path}exercises/`, [{ exercise_id: squat }, wrong])).status).toBe(status);
    }
    expect((await ana(`GET ${path}`)).body.exercises).toEqual(items);
  });
});

test('planned sets grow and shrink as the app shows them before the answer comes', async () => {
  const { path, items } = await newWorkout();
  const item = `${path}exercise-items/${items[0]!.id}/` as const;
  // Looks at the first exercise only: its `sets` next to its single sets, written like "10x40
  // 10x40".
  const read = ({ body }: Awaited<ReturnType<Ask>>) => {
    const { sets, template_sets } = body.exercises[0];
    return [sets, template_sets.map((set: Record<string, number>) => `${set.reps}x${set.weight_kg}`).join(' ')];
  };

  // With no sets planned, reps and weight are kept on the item alone, and the list of single sets
  // stays empty.
  expect(read(await ana(`PATCH ${item}`, { reps: 10, weight_kg: 40 }))).toEqual([0, '']);
  // Both sets are made from the item's 10 and 40, as there is no earlier set to repeat.
  expect(read(await ana(`PATCH ${item}`, { sets: 2 }))).toEqual([2, '10x40 10x40']);
  const set = { reps: 8, weight_kg: 45.5 };
  // Set 3 didn't exist and repeats set 2. The item still says 2 sets, since writing a single set
  // leaves that number alone.
  expect(read(await ana(`PUT ${item}template-sets/4/`, set))).toEqual([2, '10x40 10x40 10x40 8x45.5']);
  // The fifth set repeats the fourth, not the item's own 10x40.
  expect(read(await ana(`PATCH ${item}`, { sets: 5 }))).toEqual([5, '10x40 10x40 10x40 8x45.5 8x45.5']);
  // Shrinking cuts from the end, and the new 12 reps don't reach set 1, which has values already.
  expect(read(await ana(`PATCH ${item}`, { sets: 1, reps: 12 }))).toEqual([1, '10x40']);
  expect(read(await ana(`PATCH ${item}`, { sets: 0 }))).toEqual([0, '']);
  // One more than `MAX_SETS`, refused while the number is read from the path.
  expect((await ana(`PUT ${item}template-sets/101/`, set)).status).toBe(400);
});

test('exercises are added at the end and removed by their place in the workout', async () => {
  const { path, items } = await newWorkout();
  // The other squat stays, because items are removed by their own id and not by exercise. An id
  // that the workout doesn't have is passed over.
  const left = await ana(`POST ${path}remove_exercises/`, { workout_exercise_ids: [Number(items[0]!.id), 'unknown'] });
  expect(idsOf(left)).toEqual([items[1]!.id, items[2]!.id]);

  // The workout made above is Ana's newest, so it is the one that counts as her last.
  const { workoutId } = (await ana('POST /api/workouts/last/add_exercise/', { exercise_id: plank })).body;
  expect(`/api/workouts/${workoutId}/`).toBe(path);
  expect((await ana(`GET ${path}`)).body.exercises.map((item: Item) => item.exercise.name)).toEqual([
    'Plank',
    'Back Squat',
    'Plank',
  ]);
});

describe('a workout that mentions somebody', () => {
  const unread = async (ask: Ask) => (await ask('GET /api/notifications/unread-count/')).body.count;

  test('stands in their list, tells them once, and can be left but not changed', async () => {
    const { path, items } = await newWorkout('For Martin');
    const before = await unread(coach);
    await ana(`PUT ${path}mentions/`, { usernames: ['coach'] });
    await ana(`PUT ${path}mentions/`, { usernames: ['ben', 'coach'] });
    // Coach was already mentioned when the second list came, so only the first one counts for
    // them.
    expect(await unread(coach)).toBe(before + 1);
    const [row] = (await coach('GET /api/workouts/')).body.results;
    // An exact match, so a row that also carried the exercises would fail here.
    expect(row).toEqual({
      id: path.split('/')[3],
      title: 'For Martin',
      createdAt: expect.any(String),
      exerciseCount: 3,
      mentionedUsernames: ['ben', 'coach'],
      ownerUsername: 'ana',
      isOwner: false,
    });

    const item = `exercise-items/${items[0]!.id}/`;
    // Coach can see the workout, so each of these gets past the 404 and is stopped by the check
    // for the owner, which comes before the body is read.
    const refused = await Promise.all([
      coach(`PATCH ${path}`, { title: 'Mine' }),
      coach(`PUT ${path}exercises/`, []),
      coach(`PATCH ${path}${item}`, { sets: 9 }),
      coach(`PUT ${path}${item}template-sets/1/`, { reps: 1, weight_kg: 1 }),
      coach(`POST ${path}add_exercises/`, { exerciseIds: [squat] }),
      coach(`POST ${path}remove_exercises/`, { workout_exercise_ids: [items[0]!.id] }),
      coach(`PUT ${path}mentions/`, { usernames: [] }),
    ]);
    expect(refused.map(({ status }) => status)).toEqual(Array(7).fill(403));

    // For somebody who is only mentioned, deleting takes them off the list of mentions. The
    // workout, its items and Ben's mention stay.
    expect((await coach(`DELETE ${path}`)).status).toBe(204);
    expect((await coach(`GET ${path}`)).status).toBe(404);
    expect((await ana(`GET ${path}`)).body).toMatchObject({ mentionedUsernames: ['ben'], exercises: items });
    // The owner's delete removes the workout itself, so it is gone for Ben as well.
    await ana(`DELETE ${path}`);
    expect((await ben(`GET ${path}`)).status).toBe(404);
  });

  test('says in `error` why a mention fails', async () => {
    const { path } = await newWorkout();
    // The one unknown name refuses the whole list, although the name before it exists.
    expect(await ana(`PUT ${path}mentions/`, { usernames: ['coach', 'nobody'] })).toMatchObject({
      status: 400,
      body: { error: 'There is no account named "nobody".' },
    });
  });
});
