/** @jest-environment node */
import { usePrivacyStore } from '@/account/privacy/store';
import { useCoachingStore } from '@/coaching/store';
import { startConnectivityTracking } from '@/core/connectivity';
import { addDaysIso, localToday } from '@/core/localDate';
import { useProfileStore } from '@/core/profile/store';
import { reloadOutboxForViewer, startOutboxAutoFlush, tryActionAgain, useSocialOutbox } from '@/core/queue/store';
import { server } from '@/native/http/fake';
import { useNutritionStore } from '@/nutrition/store';
import { useRacesStore } from '@/running/races/store';
import { useRunningStore } from '@/running/store';
import { itemsOfDetail } from '@/workouts/records';
import { useStore } from '@/workouts/store';

import { noAnswer, settle } from './answers';
import { useService } from './useService';

// The app counts as active throughout, and no change is ever announced. Jest lifts this call above
// the imports, so the stores already load with it.
jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));

// A server that doesn't know a repeated create again.
const service = useService('coach', { strict: true });

type Ask = Awaited<ReturnType<typeof service.askAs>>;

/**
 * The setting up is kept apart from the making because only the making may lose an answer. The
 * list is read once before and once after it, and the difference is what counts.
 */
interface Create {
  /** Gives what makes the thing, and what counts how many of them the server has. */
  prepare(ask: Ask): Promise<{ make(): Promise<unknown>; list(): Promise<unknown[]> }>;
  /**
   * How many things a single make adds, 1 if left out. A copied day with two meals adds 2.
   */
  makes?: number;
}

const today = localToday();
const DAY = '2001-01-01';
/**
 * These three hold getState itself and not a state, so each call reads what the store has at that
 * moment. A state kept from before an action would be out of date.
 */
const workouts = useStore.getState;
const coaching = useCoachingStore.getState;
const nutrition = useNutritionStore.getState;

const eat = (date: string, name: string) => ({
  ...{ date, name, time: null, meal_type: 'lunch', calories: 300.4 },
  ...{ protein_g: 10, carbs_g: 50, fat_g: 6 },
});

/**
 * The workout is made by direct requests, so the store learns of it only through loadWorkouts. The
 * list asks the server and not the store, since the store could show one exercise where the server
 * has two.
 */
async function newWorkout(ask: Ask, title: string) {
  const { id } = (await ask('POST /api/workouts/', { title })).body;
  const [exercise] = (await ask('GET /api/exercises/')).body.results;
  await ask(`POST /api/workouts/${id}/add_exercises/`, { exerciseIds: [exercise.id] });
  await workouts().loadWorkouts();
  return {
    id: String(id),
    exerciseId: String(exercise.id),
    list: async () => (await ask(`GET /api/workouts/${id}/`)).body.exercises,
  };
}

const creates: Record<string, Create> = {
  'an exercise that is in the workout already': {
    // The exercise is there once before the second add, so its mere presence can't tell whether
    // the lost request arrived. The count has to go from 1 to 2, and not to 3.
    async prepare(ask) {
      const { id, exerciseId, list } = await newWorkout(ask, 'Again');
      await workouts().loadWorkoutExercises(id);
      return { make: () => workouts().addExerciseToWorkout(id, exerciseId), list };
    },
  },
  'an exercise of the last workout': {
    async prepare(ask) {
      const { id, exerciseId, list } = await newWorkout(ask, 'Last');
      await workouts().loadWorkoutExercises(id);
      // The action gets no workout id. As the list looks into the workout made just now, this
      // passes only if the store takes that one for the last.
      return { make: () => workouts().addExerciseToLastWorkout(exerciseId), list };
    },
  },
  'a copied workout': {
    async prepare(ask) {
      const { id } = await newWorkout(ask, 'Copied');
      return {
        make: () => workouts().copyWorkout(id, 'coach'),
        // The copied workout was made while preparing and is in the first count already, so only
        // the copy adds to it.
        list: async () => (await ask('GET /api/workouts/')).body.results,
      };
    },
  },
  'a copied meal': {
    async prepare(ask) {
      const { id } = (await ask('POST /api/nutrition/meals/', eat(DAY, 'Soup'))).body;
      // copyMeal gets nothing but an id, so the meal's day is loaded into the store first. The
      // list asks for that same day, which is where the copy has to appear.
      await nutrition().fetchMeals(DAY);
      return {
        make: () => nutrition().copyMeal(String(id)),
        list: async () => (await ask(`GET /api/nutrition/meals/?date=${DAY}`)).body,
      };
    },
  },
  'the meals of a copied day': {
    makes: 2,
    // Both meals are on the first day before an answer is lost. The second day must then gain
    // exactly two, however many requests the copying takes.
    async prepare(ask) {
      await ask('POST /api/nutrition/meals/', eat('2001-02-01', 'Rice'));
      await ask('POST /api/nutrition/meals/', eat('2001-02-01', 'Beans'));
      return {
        make: () => nutrition().copyDay('2001-02-01', '2001-02-02'),
        list: async () => (await ask('GET /api/nutrition/meals/?date=2001-02-02')).body,
      };
    },
  },
  'a shoe': {
    prepare: async (ask) => ({
      make: () => useRunningStore.getState().createShoe('Blue ones'),
      list: async () => (await ask('GET /api/running/shoes/')).body,
    }),
  },
  'a race': {
    async prepare(ask) {
      const { events, countries } = (await ask('GET /api/running/plan/events/')).body;
      // The event is picked from the same country that the store has loaded, so that the store can
      // know the id it is given.
      await useRacesStore.getState().loadEvents(countries[0]);
      const event = events.find(({ country }: { country: string }) => country === countries[0]);
      return {
        make: () => useRacesStore.getState().addRace(String(event.id), event.distancesM[0]),
        list: async () => (await ask('GET /api/running/plan/races/')).body.races,
      };
    },
  },
  'a session': {
    async prepare(ask) {
      await coaching().loadClients();
      // Ten past seven keeps this session out of the series test further down. That one shares the
      // store and picks sessions by times ending in T06:00:00 or T07:00:00.
      const session = {
        ...{
          client: coaching().clients.find(({ status }) => status === 'active')!.client.id,
          scheduledAt: `${addDaysIso(today, 5)}T07:10:00`,
        },
        ...{ durationMinutes: 60, sessionType: 'strength' as const },
      };
      return {
        make: () => coaching().createSession(session),
        list: async () => (await ask('GET /api/coaching/sessions/')).body,
      };
    },
  },
  'a day of a plan': {
    async prepare(ask) {
      // The plan is created here, before any answer is lost, so the first POST that make sends is
      // its own and not the plan's.
      const { id } = await coaching().createPlan('Days', '', 4);
      return {
        make: () => coaching().addPlanDay(id, { weekNumber: 1, dayNumber: 1, name: 'Push', notes: '' }),
        list: async () => (await ask(`GET /api/coaching/plans/${id}/days/`)).body,
      };
    },
  },
  'an exercise of a plan': {
    async prepare(ask) {
      const { id } = await coaching().createPlan('Exercises', '', 4);
      await coaching().addPlanDay(id, { weekNumber: 1, dayNumber: 1, name: 'Push', notes: '' });
      // Loading the days puts them into the plan in myPlans, and the day's id is read from there.
      // The plan has this one day only, which is why the list can take the first.
      await coaching().loadPlanDays(id);
      const day = coaching().myPlans.find((plan) => plan.id === id)!.days[0]!;
      const [exercise] = await coaching().searchExercises('', 'all');
      const targets = { order: 0, sets: 3, reps: 10, weightKg: 0, restSec: 60, notes: '' };
      return {
        make: () => coaching().addPlanExercise(id, day.id, exercise!, targets),
        list: async () => (await ask(`GET /api/coaching/plans/${id}/days/`)).body[0].exercises,
      };
    },
  },
};

beforeEach(() => {
  for (const level of ['log', 'warn', 'error'] as const) jest.spyOn(console, level).mockImplementation(() => {});
});

/**
 * Loses the answer, not the request: the service does its work first, and only then does the app
 * hear nothing. This happens to the first POST that finishes; reads and later POSTs are answered
 * as usual. Pass the handle of another service if the test runs against one.
 */
const loseOnePost = (handle = service.handle) => {
  let isLost = false;
  server.answer = async (request) => {
    const answer = await handle(request);
    if (isLost || request.method !== 'POST') return answer;
    isLost = true;
    return noAnswer();
  };
};

// The order matters. Answers may get lost only after preparing and the first count, or a POST of
// the setup would use up the one loss. If a shoe were simply sent again, this service would have
// two more instead of one.
it.each(Object.entries(creates))('makes %s once, though the first answer was lost', async (_, create) => {
  const ask = await service.askAs('coach');
  const { make, list } = await create.prepare(ask);
  const before = (await list()).length;
  loseOnePost();
  await make();
  expect((await list()).length - before).toBe(create.makes ?? 1);
});

/** Each gives what makes a change, and what tells whether the server has it. */
const changes: Record<string, (ask: Ask) => Promise<[make: () => Promise<unknown>, isMade: () => unknown]>> = {
  // With A, B and C in the workout and D and E picked, replacing B has to give A, D, E, C: the new
  // ones stand in its place and not at the end.
  async 'exercises in the place of another one'(ask) {
    const { id, names, others } = await threeExercises(ask);
    const [, second] = (await ask(`GET /api/workouts/${id}/`)).body.exercises;
    // The action isn't handed the picked exercises. It can only find them in the store's
    // selection, so they have to be toggled before it runs.
    others.forEach(workouts().toggleExerciseSelection);
    const wanted = [names[0], ...others, names[2]];
    // This is the id of the exercise's row in the workout, not of the exercise itself.
    const make = () => workouts().addExercisesToWorkout(id, { replaceWorkoutExerciseId: String(second.id) });
    return [make, async () => expect(await exercisesIn(ask, id)).toEqual(wanted)];
  },
  async 'a workout of picked exercises'(ask) {
    const { others } = await threeExercises(ask);
    others.forEach(workouts().toggleExerciseSelection);
    // Reads the first workout in the server's list, so the new one has to stand ahead of the one
    // that threeExercises made.
    const isMade = async () => {
      const [made] = (await ask('GET /api/workouts/')).body.results;
      expect(await exercisesIn(ask, made.id)).toEqual(others);
    };
    return [() => workouts().createWorkoutFromSelection(), isMade];
  },
  async 'exercises that leave a workout'(ask) {
    const { id, names, items } = await threeExercises(ask);
    const make = () => workouts().removeExercisesFromWorkout(id, [items[0]!.workoutExerciseId!]);
    return [make, async () => expect(await exercisesIn(ask, id)).toEqual(names.slice(1))];
  },
  async 'another order of a workout'(ask) {
    const { id, names, items } = await threeExercises(ask);
    // Each item also gets its new place as its order: A0, B1, C2 becomes C0, B1, A2. Turning the
    // list around without this would leave the old numbers in the items.
    const wanted = [...items].reverse().map((item, order) => ({ ...item, order }));
    const isMade = async () => expect(await exercisesIn(ask, id)).toEqual([...names].reverse());
    return [() => workouts().reorderWorkoutExercises(id, wanted), isMade];
  },
  async 'who is mentioned in a workout'(ask) {
    const { id } = await threeExercises(ask);
    const isMade = async () =>
      expect((await ask(`GET /api/workouts/${id}/`)).body).toMatchObject({ mentionedUsernames: ['ben'] });
    return [() => workouts().mentionInWorkout(id, ['ben'], []), isMade];
  },
  // Compares the store's own slots with the wanted order, so it fails if the lost answer makes the
  // store go back to the old one.
  async 'another order of the diary'() {
    await nutrition().fetchSlots();
    const wanted = nutrition()
      .slots.map(({ id }) => id)
      .reverse();
    const isMade = () => expect(nutrition().slots.map(({ id }) => id)).toEqual(wanted);
    return [() => nutrition().reorderSlots(wanted), isMade];
  },
  async 'a follower who is accepted'() {
    const ana = await service.askAs('ana');
    await useProfileStore.getState().loadMe();
    // A follow becomes a request only while the profile is private. Ana therefore leaves and
    // follows again after this change, and the requests are loaded once hers is there.
    await useProfileStore.getState().updateProfile({ isPrivate: true });
    await ana('DELETE /api/users/coach/follow/');
    await ana('POST /api/users/coach/follow/');
    await usePrivacyStore.getState().load();
    const [request] = usePrivacyStore.getState().requests!;
    const isMade = async () => expect((await ana('GET /api/users/coach/')).body.followState).toBe('following');
    return [() => usePrivacyStore.getState().decideRequest(request!, true), isMade];
  },
};

/**
 * Defined below its users, which is fine because they call it only when a test runs. The ids
 * become texts, to compare with those in threeExercises.
 */
const exercisesIn = async (ask: Ask, workoutId: string): Promise<string[]> =>
  (await ask(`GET /api/workouts/${workoutId}/`)).body.exercises.map((item: { exercise: { id: number } }) =>
    String(item.exercise.id),
  );

/** A workout with three exercises, and two that aren't in it. */
async function threeExercises(ask: Ask) {
  // The names it returns are ids of exercises as texts, not titles. The items carry the ids of the
  // rows in the workout as well, which removing and reordering need. At least five exercises must
  // be known, or the others come out short.
  const { id } = (await ask('POST /api/workouts/', { title: 'Three' })).body;
  const known = (await ask('GET /api/exercises/')).body.results.map((one: { id: number }) => String(one.id));
  await ask(`POST /api/workouts/${id}/add_exercises/`, { exerciseIds: known.slice(0, 3) });
  await workouts().loadWorkouts();
  return {
    id: String(id),
    names: known.slice(0, 3) as string[],
    others: known.slice(3, 5) as string[],
    items: itemsOfDetail((await ask(`GET /api/workouts/${id}/`)).body),
  };
}

// Unlike loseOnePost, this loses the first answer of each method other than GET. An action that
// sends a POST and then a DELETE has to get over two losses.
it.each(Object.entries(changes))('knows of %s, though the first answer was lost', async (_, prepare) => {
  const [make, isMade] = await prepare(await service.askAs('coach'));
  const lost = new Set<string>();
  server.answer = async (request) => {
    const answer = await service.handle(request);
    if (request.method === 'GET' || lost.has(request.method)) return answer;
    lost.add(request.method);
    return noAnswer();
  };
  await make();
  await settle(100);
  await isMade();
  // Without a lost answer the test would have shown nothing, so an action that sends no change at
  // all fails here.
  expect(lost.size).toBeGreaterThan(0);
  expect(workouts().workoutSyncError).toBeNull();
});

it.each([false, true])('shows a whole series of sessions, also when its answer was lost: %s', async (isLost) => {
  await coaching().loadClients();
  // Both runs share one store, so each has its own time of day and can tell its sessions from
  // those of the other.
  const time = isLost ? 'T07:00:00' : 'T06:00:00';
  if (isLost) loseOnePost();
  await coaching().createSession({
    client: coaching().clients.find(({ status }) => status === 'active')!.client.id,
    scheduledAt: addDaysIso(today, 1) + time,
    durationMinutes: 60,
    sessionType: 'strength',
    recurrence: 'weekly',
    occurrences: 4,
  });
  await settle();
  // Keeps this run's sessions and cuts them down to their dates. Four weekly ones from tomorrow
  // fall 1, 8, 15 and 22 days from today. The comparison is exact, so a session that is doubled,
  // absent or out of order fails.
  const days = coaching().coachSessions.flatMap(({ scheduledAt: at }) => (at.endsWith(time) ? at.slice(0, 10) : []));
  expect(days).toEqual([1, 8, 15, 22].map((later) => addDaysIso(today, later)));
});

describe('for a client', () => {
  const client = useService('ana', { strict: true });

  it("makes a workout of a plan's day once, though the first answer was lost", async () => {
    const ask = await client.askAs('ana');
    const list = async () => (await ask('GET /api/workouts/')).body.results;
    // Keeps ids and not a count, because the one new workout must also be the one whose id
    // logPlanDay returns.
    const before = (await list()).map(({ id }: { id: number }) => id);
    await coaching().loadActivePlan();
    const [day] = coaching().activePlan!.planDetail.days;
    // Needs this client's handle. The default would pass the requests on to the coach's service.
    loseOnePost(client.handle);
    const workoutId = await coaching().logPlanDay(day!.id);
    const added = (await list()).filter(({ id }: { id: number }) => !before.includes(id));
    expect(added.map(({ id }: { id: number }) => String(id))).toEqual([workoutId]);
  });
});

it('logs each of two equal meals once, though one answer was lost', async () => {
  const stop = [startConnectivityTracking(), startOutboxAutoFlush()];
  await reloadOutboxForViewer();
  loseOnePost();
  const date = '2001-03-01';
  // The two meals are equal in every field and added at the same time. A repeat must be recognised
  // without taking the second meal for a repeat of the first, so neither one nor three is right.
  await Promise.all([nutrition().addMeal(eat(date, 'Egg')), nutrition().addMeal(eat(date, 'Egg'))]);
  const waiting = () => useSocialOutbox.getState().entries;
  // Failed entries are tried again at once instead of being left to wait. The limit of 500 rounds
  // ends the loop if the queue never empties, and the count below then decides.
  for (let round = 0; waiting().length > 0 && round < 500; round += 1) {
    for (const { id, status } of waiting()) if (status === 'failed') void tryActionAgain(id);
    await settle();
  }
  const ask = await service.askAs('coach');
  expect((await ask(`GET /api/nutrition/meals/?date=${date}`)).body).toHaveLength(2);
  stop.forEach((end) => end());
});
