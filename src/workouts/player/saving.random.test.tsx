/*
 * Tells random stories of a viewer who edits, trains, leaves and reloads under changing reception,
 * and checks that the server and the phone end up with what was typed last. Each story has a small
 * server in memory and one page of the app at a time, while the device's storage outlives the
 * pages. Each step acts on the app and, where it types something, notes the same in a plain
 * record. At the end reception is good, the outbox is emptied, and both sides are compared with
 * that record.
 */
import type { ReactNode } from 'react';

import { createRandom } from '@/core/queue/simulation/time';
import { BASE_URL } from '@/core/api/address';
import type { HttpAnswer, HttpRequest } from '@/native/http/types';
import { keyValue } from '@/native/keyValue';
import { sqlite } from '@/native/sqlite';
import type { Database } from '@/native/sqlite/types';
import { json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import type { WorkoutExercisePayload, WorkoutItemPayload } from '../records';

// SEED=… tells one story, line by line. STORIES=… tells more of them than usual.
const SEED = process.env.SEED;
/**
 * Has no effect when SEED is given, since then only that story is told.
 */
const STORIES = Number(process.env.STORIES ?? 12);

jest.mock('expo-router', () => ({ router: {} }));
// The task still runs later and can still be cancelled, but doesn't wait for any movement or
// delay.
jest.mock('./afterMoving', () => ({
  afterMoving: (task: () => void) => {
    const timer = setTimeout(task);
    return () => clearTimeout(timer);
  },
}));

type Reception = 'good' | 'none' | 'answers get lost';

/** A server with one workout, number 7, and what was trained of it: how many sets of each exercise. */
function createServer() {
  const exercises = new Map([
    ['1', 'Squat'],
    ['2', 'Row'],
  ]);
  // Exercises and places in the workout draw on the same count, which starts after the two ids in
  // use.
  let lastId = 2;
  let items: WorkoutItemPayload[] = ['1', '2'].map((id) => ({
    ...{ id, sets: 3, reps: 10, weight_kg: 20, rest_sec: 60, notes: '' },
    exercise: { id, name: exercises.get(id) },
  }));
  // Null until a session is sent as complete. Only the first such request fills it, so sending it
  // again after a lost answer changes nothing.
  let trained: number[] | null = null;
  // Names are looked up in the list of exercises, so a new title shows in the workout as well.
  const nameOf = ({ exercise }: WorkoutItemPayload) => exercises.get(String(exercise?.id))!;
  const detail = () => ({ id: 7, title: 'Legs', exercises: items });
  const session = (body: { date?: string }) => ({ sessionId: '3', workoutId: '7', date: body.date });

  return {
    answer({ method, url, body }: HttpRequest): HttpAnswer {
      const path = url.replace(BASE_URL, '').replace(/\?.*/, '');
      const sent = typeof body === 'string' ? JSON.parse(body) : undefined;
      // A weight entered while training goes to a single place of the workout and leaves its other
      // values alone.
      const value = /^\/api\/workout-sessions\/3\/exercise-items\/(.*)\/$/.exec(path);
      if (value) items = items.map((item) => (item.id === value[1] ? { ...item, weight_kg: sent.weightKg } : item));
      if (value) return json(session({}));
      if (path === '/api/workout-sessions/') {
        if (sent.complete) trained ??= items.map(({ sets }) => sets!);
        return json(session(sent));
      }
      // Each request makes another exercise, even under a known name, so one that is sent twice
      // shows up in the final count.
      if (path === '/api/exercises/' && method === 'POST') {
        exercises.set(String(++lastId), sent.name);
        return json({ id: lastId, ...sent });
      }
      if (path === '/api/exercises/') return json([...exercises].map(([id, name]) => ({ id, name })));
      const exercise = /^\/api\/exercises\/(\d+)\/$/.exec(path);
      if (exercise) exercises.set(exercise[1]!, sent.name);
      if (exercise) return json({ id: exercise[1], ...sent });
      // The sent list replaces the whole workout. A place that comes with its id keeps it, and one
      // without gets the next number.
      if (path === '/api/workouts/7/exercises/') {
        items = (sent as WorkoutExercisePayload[]).map((item) => ({
          ...item,
          id: item.workout_exercise_id ?? String(++lastId),
          exercise: { id: item.exercise_id },
        }));
      }
      // The sent items carry only an exercise id, so the names are put back before the workout is
      // given out.
      items = items.map((item) => ({ ...item, exercise: { ...item.exercise, name: nameOf(item) } }));
      return path.startsWith('/api/workouts/7/') ? json(detail()) : json({}, 404);
    },
    trained: () => trained,
    workout: () =>
      Object.fromEntries(items.map((item) => [nameOf(item), `${item.notes}, ${item.sets} × ${item.weight_kg} kg`])),
    exerciseCount: () => exercises.size,
  };
}

/** The app as one page has it. Once that is closed, nothing reaches the device or the server any more. */
async function openPage(ask: (request: HttpRequest) => HttpAnswer | null) {
  let isOpen = true;
  // The check is made when the work starts. All its callers are async functions, so a closed page
  // sees a rejected promise.
  const whileOpen = <Result,>(work: () => Result): Result => {
    if (!isOpen) throw new Error('The page is gone.');
    return work();
  };
  // Serves the database and the handle inside a transaction alike, so a transaction that is under
  // way when the page closes can't go on writing.
  const onPage = <Db extends Omit<Database, 'exec' | 'transaction'>>({ run, all }: Db) => ({
    run: async (...statement: Parameters<typeof run>) => whileOpen(() => run(...statement)),
    all: async (...statement: Parameters<typeof all>) => whileOpen(() => all(...statement)) as never,
  });
  const open = async (file: string): Promise<Database> => {
    const database = await sqlite.open(file);
    return {
      ...onPage(database),
      exec: async (batch) => whileOpen(() => database.exec(batch)),
      transaction: async (work) => whileOpen(() => database.transaction((db) => work(onPage(db)))),
    };
  };
  const store = Object.fromEntries(
    Object.entries(keyValue).map(([name, work]) => [
      name,
      (...args: never[]) => {
        if (isOpen) return (work as (...args: never[]) => unknown)(...args);
        // After closing, the synchronous write does nothing and the others never settle, so no
        // code of the old page carries on after them.
        return name === 'setItemAtOnce' ? undefined : new Promise(() => {});
      },
    ]),
  );

  const load = async () => {
    // These must be set before the imports below, which would otherwise load the real modules.
    jest.doMock('@/native/sqlite', () => ({ sqlite: { open, openEmptyAfter() {} } }));
    jest.doMock('@/native/keyValue', () => ({ keyValue: store }));
    const { server } = await import('@/native/http/fake');
    const { noAnswer } = await import('@/testing/answers');
    // A closed page and a null from the story both end as a request without an answer.
    server.answer = (request) => (isOpen && ask(request)) || noAnswer();
    const { setActiveViewerScope } = await import('@/core/session/viewer');
    setActiveViewerScope(1);
    // Comes after the viewer is set, so the startup code finds one.
    await import('../startup');
    return {
      ...(await import('@testing-library/react/pure')),
      ...(await import('@/core/queue/store')),
      ...(await import('./state')),
      ...(await import('./records')),
      ...(await import('./drafts/rename')),
      ...(await import('./loading')),
      ...(await import('./saving')),
      ...(await import('./drafts/creation')),
      ...(await import('./drafts/useDrafts')),
      ...(await import('./dialogs/metricEdit')),
      ...(await import('./dialogs/usePlayerEdits')),
    };
  };
  let app: Awaited<ReturnType<typeof load>>;
  // Gives each page its own copy of the app's modules and so of their state, as after a real
  // reload. The storage was imported outside, so what it holds is shared by all pages.
  await jest.isolateModulesAsync(async () => {
    app = await load();
  });
  const { createPlayer, PlayerContext, renderHook, useDrafts, useLoadedEntries, usePlayerEdits } = app!;
  const stopSending = app!.startOutboxAutoFlush();
  await app!.reloadOutboxForViewer();

  return {
    ...app!,
    /** Opens the player, and gives what can be done there. */
    play() {
      const player = createPlayer('7');
      const { result, unmount } = renderHook(
        () => {
          useLoadedEntries(player, undefined, undefined);
          return { ...useDrafts(), ...usePlayerEdits() };
        },
        {
          wrapper: ({ children }: { children: ReactNode }) => <PlayerContext value={player}>{children}</PlayerContext>,
        },
      );
      return { player, leave: unmount, ...result.current };
    },
    close() {
      // The page is told that it gets hidden while storage still works, so listeners can make
      // their last writes. Only then is it cut off.
      const visibility = jest.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
      document.dispatchEvent(new Event('visibilitychange'));
      isOpen = false;
      visibility.mockRestore();
      stopSending();
    },
  };
}

async function tellStory(seed: number, log: (line: string) => void = () => {}): Promise<void> {
  startOver();
  // The choices come from the seed, which is what lets a failed story be told again.
  const random = createRandom(seed);
  const server = createServer();
  let reception: Reception = 'good';
  const ask = (request: HttpRequest): HttpAnswer | null => {
    // Without reception the server never hears of the request. When answers get lost it has
    // already acted, and half of the answers to anything but a GET are dropped, so the app must
    // cope with sending twice.
    if (reception === 'none') return null;
    const answer = server.answer(request);
    if (request.method !== 'GET') log(`  ${request.method} ${request.url} ${String(request.body)}`);
    return reception === 'good' || request.method === 'GET' || random.chance(0.5) ? answer : null;
  };
  let page = await openPage(ask);
  let screen = page.play();
  await settle();

  /** What was typed last, by exercise. */
  let typed: Record<string, { notes: string; sets: number; weightKg: number }> = {
    Squat: { notes: '', sets: 3, weightKg: 20 },
    Row: { notes: '', sets: 3, weightKg: 20 },
  };
  let trained: number[] | null = null;
  const entries = () => screen.player.getState().entries;
  const anyEntry = () => random.pick(entries());
  const reopen = () => {
    screen = page.play();
  };
  const steps: Record<string, (number: number) => unknown> = {
    note(number) {
      const { key, exercise } = anyEntry();
      typed[exercise.name!]!.notes = `note ${number}`;
      screen.player.getState().editValues(key, { notes: `note ${number}` });
      void page.save(screen.player);
    },
    weight(number) {
      const { key, exercise, workoutExerciseId } = anyEntry();
      // A place that the server hasn't named yet is passed over, and the record stays as it is
      // too.
      if (!workoutExerciseId) return;
      typed[exercise.name!]!.weightKg = number;
      page.saveMetric(screen.player, key, 'weightKg', number, true);
    },
    'new exercise': async (number) => {
      // Nobody begins two within a millisecond.
      await settle(2);
      // The draft's key is made from the time in milliseconds, so two in the same one would share
      // it.
      const { key } = screen.player.getState().addDraft();
      const name = `New ${number}`;
      // No weight is entered for it, and 0 is what the server should show.
      typed[name] = { notes: '', sets: number, weightKg: 0 };
      screen.player.getState().setDraftTitle(key, name);
      page.materializeDraftExercise(screen.player, key);
      screen.updateField(key, 'sets', String(number));
    },
    'another title': async (number) => {
      const { key, exerciseId, exercise } = anyEntry();
      // The server is asked for another name of what it knows, there and then.
      if (page.isServerExercise(exerciseId)) return;
      // The values move to the new name and the old one goes, so the number of exercises stays the
      // same.
      const { [exercise.name!]: known, ...others } = typed;
      typed = { ...others, [`Other ${number}`]: known! };
      page.persistExistingTitle(screen.player, key, `Other ${number}`);
    },
    finish() {
      // A story trains once at most. The sets are noted at that moment, because later changes
      // don't belong to what was trained.
      if (trained) return;
      trained = Object.values(typed).map(({ sets }) => sets);
      screen.finish();
      return settle(1);
    },
    'leave the player': () => {
      screen.leave();
      reopen();
    },
    reload: async () => {
      // The old page must be closed first, so that only one at a time writes to the storage.
      page.close();
      page = await openPage(ask);
      reopen();
    },
    // "none" stands twice in the list, so it comes up half the time.
    reception: () => log((reception = random.pick<Reception>(['good', 'none', 'none', 'answers get lost']))),
    wait: () => settle(random.between(1, 60)),
  };

  // Twelve steps, numbered 4 to 15. The numbers also serve as weights and sets, and starting at 4
  // keeps them apart from the 3 sets and 20 kg at the beginning.
  for (let number = 4; number < 16; number += 1) {
    const name = random.pick(Object.keys(steps));
    log(`${number} ${name}`);
    // A page just opened may not have loaded its entries yet, and the steps need one to pick from.
    if (entries().length === 0) await settle();
    await steps[name]!(number);
    // In the other four cases of ten the next step follows without a pause, while the last one's
    // work may still be going on.
    if (random.chance(0.6)) await settle(random.between(1, 20));
  }

  reception = 'good';
  await settle();
  // Goes on until nothing is left to send, but at most 100 rounds, so that an entry that is stuck
  // ends in a failed comparison and not in an endless loop.
  for (let round = 0; page.useSocialOutbox.getState().entries.length > 0 && round < 100; round += 1) {
    await page.reloadOutboxForViewer();
    await settle(20);
  }
  const wanted = Object.fromEntries(
    Object.entries(typed).map(([name, { notes, sets, weightKg }]) => [name, `${notes}, ${sets} × ${weightKg} kg`]),
  );
  expect(server.workout()).toEqual(wanted);
  expect(server.trained()).toEqual(trained);
  // A draft that was created twice would leave one exercise too many, even if the workout looked
  // right.
  expect(server.exerciseCount()).toBe(Object.keys(typed).length);
  // On the phone only the names and notes are compared.
  const shown = Object.fromEntries(entries().map(({ exercise, notes }) => [exercise.name, notes]));
  expect(shown).toEqual(Object.fromEntries(Object.entries(typed).map(([name, { notes }]) => [name, notes])));
  page.close();
}

beforeEach(() => {
  // The console is silenced, which is why a story told by SEED writes straight to the standard
  // output.
  for (const level of ['log', 'warn', 'error'] as const) jest.spyOn(console, level).mockReturnValue();
});

it('has on the server and on the phone what was typed last, whatever happens', async () => {
  if (SEED) return tellStory(Number(SEED), (line) => process.stdout.write(`${line}\n`));
  for (let seed = 1; seed <= STORIES; seed += 1) {
    // Stories run one after another, and the first failure ends the test with the seed that
    // repeats it.
    await tellStory(seed).catch((error: unknown) => {
      throw new Error(`Run it again with SEED=${seed}\n${String(error)}`);
    });
  }
}, 600_000);
