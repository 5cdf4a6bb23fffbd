/*
 * Plays training in the list against a fake server that keeps a plan and a log. Ticked sets are
 * sent by POST and answered at once, whereas changes of the plan wait in `waiting` until a test
 * answers them, so that it can look at the screen in between. `List` joins the real hooks and
 * stores to the logger, and fake timers decide when pauses end and how much rest is left. A
 * typical test presses, lets time pass, compares `saved` with the expected requests, answers, and
 * looks again.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';

import { BASE_URL } from '@/core/api/address';
import { startConnectivityTracking } from '@/core/connectivity';
import { localToday } from '@/core/localDate';
import { useProfileStore } from '@/core/profile/store';
import { reloadOutboxForViewer, startOutboxAutoFlush } from '@/core/queue/store';
import { getActiveViewerScope, resetInMemoryAccountState, setActiveViewerScope } from '@/core/session/viewer';
import { sentRequests, server } from '@/native/http/fake';
import { NoAnswerError, type HttpAnswer, type HttpRequest } from '@/native/http/types';
import { settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { Feedback } from '../list/Feedback';
import { useStore } from '../store';
import { InlineWorkoutExerciseLogger } from './InlineWorkoutExerciseLogger';
import { doneSetsOf, itemToday, useTraining } from './todaysSets';
import { useListLogging } from './listLogging';
import type { WorkoutSetAction } from './records';
import { useWorkoutLoggingStore } from './store';

// A server with one workout of two exercises, each with three sets of 8 × 60 kg.
const plannedItem = (id: number, name: string) => ({
  id,
  sets: 3,
  reps: 8,
  weight_kg: 60,
  template_sets: [1, 2, 3].map((set_number) => ({ set_number, reps: 8, weight_kg: 60 })),
  exercise: { id: name, name },
});
let items: ReturnType<typeof plannedItem>[];
const LOST = 0;
/** Changes wait here until the test lets the server answer them. */
let waiting: ((status: number) => Promise<void>)[];

/** What has been logged, by person and day. */
let logged: Record<string, WorkoutSetAction[]>;
/**
 * Makes the server refuse sets that are logged, while reading the log still works.
 */
let refusesLogs: boolean;
function answerToLog(body: string): HttpAnswer {
  const { date, ...action } = JSON.parse(body) as WorkoutSetAction;
  if (action.setNumber && refusesLogs) return { status: 400, body: '{"detail":"Too heavy."}' };
  // Person and day together form the key, so another account or the next day finds an empty log.
  const day = `${getActiveViewerScope()} ${date}`;
  const isThis = (set: WorkoutSetAction) =>
    set.workoutExerciseId === action.workoutExerciseId && set.setNumber === action.setNumber;
  // A set that is logged again replaces its former entry instead of standing there twice.
  const sets = (logged[day] ?? []).filter((set) => !isThis(set));
  // A body without a set number changes nothing and gets the sets of that day back. Reading the
  // sessions uses this.
  if (action.setNumber) sets.push({ date, ...action });
  logged[day] = sets;
  return { status: 200, body: JSON.stringify({ sessionId: '5', workoutId: '1', date, sets }) };
}

const answerTo = ({ method, url, body }: HttpRequest): HttpAnswer | Promise<HttpAnswer> => {
  if (method === 'POST') return answerToLog(String(body));
  const answer = () =>
    url.includes('workout-sessions')
      ? answerToLog(JSON.stringify({ date: localToday() }))
      : { status: 200, body: JSON.stringify({ id: 1, exercises: items }) };
  if (method === 'GET') return answer();
  // An address ending in `7/template-sets/2/` gives item 7 and set 2. Without the second part
  // `setNumber` is undefined, and the change is about the number of sets.
  const [, itemId, setNumber] = /exercise-items\/(\d+)\/(?:template-sets\/(\d+))?/.exec(url)!;
  return new Promise((resolve, reject) => {
    waiting.push(async (status) => {
      const change = JSON.parse(String(body));
      // Any other status leaves the plan as it was, so that a later load shows the former values.
      if (status === 200) {
        items = items.map((item) => {
          if (item.id !== Number(itemId)) return item;
          if (!setNumber) {
            // Adds a copy of the last set and then cuts to the count. From three sets, a count of
            // 4 keeps the copy, and a count of 2 drops it along with the third set.
            const sets = [...item.template_sets, { ...item.template_sets.at(-1)!, set_number: change.setCount }];
            return { ...item, sets: change.setCount, template_sets: sets.slice(0, change.setCount) };
          }
          const sets = item.template_sets.map((set) =>
            set.set_number === Number(setNumber) ? { ...set, ...change } : set,
          );
          return { ...item, template_sets: sets };
        });
      }
      await act(async () => {
        if (status === LOST) reject(new NoAnswerError('timeout'));
        else resolve(status === 200 ? answer() : { status, body: '{"detail":"Too heavy."}' });
        // Gives the code that waits for this answer time to run before the test looks at the
        // screen.
        await jest.advanceTimersByTimeAsync(10);
      });
    });
  });
};
/**
 * Answers the oldest waiting change, and fails the test if there is none. The call thus also
 * proves that a change was sent.
 */
const answerNext = async (status = 200) => waiting.shift()!(status);
/**
 * Changes of the plan alone, as the short address and the body. Logged sets go by POST and don't
 * appear here.
 */
const saved = () =>
  sentRequests
    .filter(({ method }) => method !== 'GET' && method !== 'POST')
    .map(({ url, body }) => `${url.replace(`${BASE_URL}/api/workouts/1/exercise-items/`, '')} ${body}`);

function List({ isOwner = true }) {
  const workouts = [{ id: '1', title: 'Push', exercises: [], isOwner }];
  const workoutExercisesById = useStore((store) => store.workoutExercisesById);
  const list = useListLogging({ isLoggedIn: true, workouts, workoutExercisesById });
  const { expanded, toggle, loggerProps } = list;
  const training = useTraining('1');
  const planned = workoutExercisesById['1'] ?? [];
  const open = planned.find(({ workoutExerciseId }) => workoutExerciseId === expanded?.workoutExerciseId);
  return (
    <>
      {planned.map(({ name, workoutExerciseId = '' }) => (
        <button key={name} onClick={() => toggle({ workoutId: '1', workoutExerciseId })}>
          {name}
        </button>
      ))}
      {open && (
        <InlineWorkoutExerciseLogger
          workoutId="1"
          item={itemToday(open, training)}
          readOnly={!isOwner}
          completedSetNumbers={doneSetsOf(open, training)}
          {...loggerProps}
        />
      )}
    </>
  );
}

const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
/** By its label: to ask for roles takes seconds on a page with that many styles. */
const button = (label: string) => screen.getAllByLabelText(label)[0]!;
const tile = (exercise: string) => screen.getAllByText(exercise)[0]!;
const all = (role: string) => [...document.querySelectorAll(`[role=${role}]`)];
/**
 * Passing no time still lets promises that are ready go on, so the screen has settled before the
 * next step.
 */
const press = async (element: HTMLElement) => {
  fireEvent.click(element);
  await pass(0);
};
/** What has to be done before anything is sent takes no time that the person notices. */
const untilSent = () => pass(10);
/**
 * Two values for each set, repetitions before weight: the first four belong to sets 1 and 2.
 */
const shown = () => all('spinbutton').map((stepper) => stepper.getAttribute('aria-valuetext'));
const done = () => all('checkbox').map((mark) => mark.getAttribute('aria-checked') === 'true');
/**
 * Undefined when no rest is running.
 */
const restLeft = () => all('timer')[0]?.getAttribute('aria-label');

/**
 * Counted up so that each test has an account of its own and finds nothing that a former one
 * stored.
 */
let viewerId = 0;
let stop: (() => void)[];
// The server and its plan must stand before the first load. Fake timers come last, because the
// loading before them runs on the real clock.
beforeEach(async () => {
  startOver(++viewerId);
  server.answer = answerTo;
  items = [plannedItem(7, 'Bench'), plannedItem(8, 'Squat')];
  waiting = [];
  logged = {};
  refusesLogs = false;
  stop = [startConnectivityTracking(), startOutboxAutoFlush()];
  await reloadOutboxForViewer();
  await useStore.getState().loadWorkoutExercises('1', { force: true });
  // The clock of these tests waits for no device.
  await settle();
  // Forgets the requests of the preparation, so that a test sees just its own.
  sentRequests.length = 0;
  useProfileStore.setState({ defaultWorkoutRestSec: 90 });
  jest.useFakeTimers();
});
// The page goes first, while the fake clock still holds its timers.
afterEach(() => {
  cleanup();
  stop.forEach((end) => end());
  jest.useRealTimers();
});

// Three taps of 2.5 kg make 67.5 kg out of 60. Nothing has gone out 300 ms after the last tap, and
// 40 ms later there is one request with the final value.
test('a burst of taps is saved once, and outlives what the server says of another set', async () => {
  render(<List />);
  await press(button('Increase Bench set 1 weight'));
  await press(button('Increase Bench set 1 weight'));
  await press(button('Increase Bench set 1 weight'));
  await pass(300);
  expect(saved()).toEqual([]);
  await pass(40);
  expect(saved()).toEqual(['7/template-sets/1/ {"reps":8,"weight_kg":67.5}']);

  await press(button('Increase Bench set 2 reps'));
  await answerNext();
  // The answer about set 1 still carries 8 repetitions for set 2, whose 9 hasn't been sent yet.
  // What was entered must win over it.
  expect(shown().slice(0, 4)).toEqual(['8', '67.5 kg', '9', '60 kg']);
  await press(button('Increase Bench set 2 reps'));
  await pass(340);
  expect(saved()[1]).toBe('7/template-sets/2/ {"reps":10,"weight_kg":60}');
});

// No change is answered in this test, so whatever shows comes from the phone alone. The second
// tick starts the 90 seconds anew: after 5 of them 01:25 is left.
test('a set is ticked off at once, and its rest begins, however long the server takes', async () => {
  render(<List />);
  await press(button('Complete Bench set 1'));
  expect([done(), restLeft()]).toEqual([[true, false, false], 'Rest 01:30 remaining']);
  await press(button('Increase Bench set 2 reps'));
  await press(button('Complete Bench set 2'));
  await pass(5000);
  expect([done(), restLeft()]).toEqual([[true, true, false], 'Rest 01:25 remaining']);
  // The first one was done as planned.
  expect(saved()).toEqual(['7/template-sets/2/ {"reps":9,"weight_kg":60}']);
});

test('a refusal opens the set again and says why, and what was entered can be sent once more', async () => {
  refusesLogs = true;
  render(<List />);
  await press(button('Decrease Bench set 1 reps'));
  await press(button('Complete Bench set 1'));
  await untilSent();
  await answerNext(400);
  await untilSent();
  // Back to the planned 8 and open again, while the message keeps the 7 that was entered.
  expect([shown()[0], done()[0]]).toEqual(['8', false]);
  screen.getByText('Not saved: 7 × 60 kg. Too heavy.');

  refusesLogs = false;
  await press(button('Try again'));
  await untilSent();
  await answerNext();
  await untilSent();
  expect([shown()[0], done()[0]]).toEqual(['7', true]);
  expect(screen.queryByText(/Not saved/)).toBeNull();
});

// After the refusal the set shows 8 again. Ticking it off accepts that, so the message goes, and
// no second change is sent because 8 × 60 kg is already the plan.
test('who ticks off a refused set did what it says now', async () => {
  render(<List />);
  await press(button('Decrease Bench set 1 reps'));
  await pass(340);
  await answerNext(400);
  await press(button('Complete Bench set 1'));
  await untilSent();
  expect([shown()[0], done()[0], screen.queryByText(/Not saved/)]).toEqual(['8', true, null]);
  expect(saved()).toHaveLength(1);
});

test('what is ticked off and the running rest are there again after a restart, for their account and their day', async () => {
  const view = render(<List />);
  await press(button('Complete Bench set 2'));
  // Clears what is in memory and draws the page anew for the given account. What shows afterwards
  // comes from the phone's storage or from the server.
  const restart = async (viewer: number) => {
    view.unmount();
    cleanup();
    resetInMemoryAccountState();
    setActiveViewerScope(viewer);
    await useStore.getState().loadWorkoutExercises('1', { force: true });
    render(<List />);
    await pass(0);
    return [done(), restLeft()];
  };
  await pass(10_000);
  // Time goes on over the restart: 10 of the 90 seconds are gone.
  expect(await restart(viewerId)).toEqual([[false, true, false], 'Rest 01:20 remaining']);
  expect(await restart(1000 + viewerId)).toEqual([[false, false, false], undefined]);
  // A day later the same account starts with open sets and without a rest.
  jest.setSystemTime(Date.now() + 24 * 60 * 60 * 1000);
  expect(await restart(viewerId)).toEqual([[false, false, false], undefined]);
});

test('the second tap of a double tap hits nothing, wherever the buttons have gone', async () => {
  render(<List />);
  // Looks upwards too, since a button is also out of reach when something around it is disabled.
  const takesTouches = (element: HTMLElement) => element.closest('[aria-disabled=true]') === null;
  /** The button below the circles. */
  const completeNext = () => screen.getAllByLabelText(/^Complete Bench set/).at(-1)!;
  const moved = () => [button('Mark incomplete Bench set 1'), button('Skip rest'), completeNext()].map(takesTouches);

  await press(completeNext());
  expect(moved()).toEqual([false, false, false]);
  // Whoever ticks off one set after the other needn't wait.
  expect(takesTouches(button('Complete Bench set 3'))).toBe(true);
  // The buttons are held still for a short time only: 400 ms later they take touches again.
  await pass(400);
  expect(moved()).toEqual([true, true, true]);
  await press(button('Skip rest'));
  // Skipping the rest moves the buttons once more, which calls for the same protection.
  expect([button('Complete Bench set 3'), completeNext()].map(takesTouches)).toEqual([false, false]);
});

// The tick in Squat replaces the rest that Bench began. Opening the Bench set again must therefore
// leave the countdown alone, and opening the Squat set ends it.
test('opening a set again ends the rest that its exercise began, and no other', async () => {
  render(<List />);
  await press(button('Complete Bench set 1'));
  await press(tile('Squat'));
  await press(button('Complete Squat set 1'));
  await press(tile('Bench'));
  await press(button('Mark incomplete Bench set 1'));
  expect([done()[0], restLeft()]).toEqual([false, 'Rest 01:30 remaining']);
  await press(tile('Squat'));
  await press(button('Mark incomplete Squat set 1'));
  expect(restLeft()).toBeUndefined();
});

test('what was entered is sent when the exercise is closed, even out of the field that it is typed in', async () => {
  render(<List />);
  await press(button('Increase Bench set 1 reps'));
  await press(button('Edit Bench set 2 weight'));
  // The field is neither blurred nor confirmed, and the comma has to be read as a decimal point.
  fireEvent.change(button('Bench set 2 weight'), { target: { value: '62,5' } });
  await press(button('Collapse Bench'));
  await untilSent();
  // Changes go out one after the other: that of set 2 waits until the first is answered.
  expect(saved()).toEqual(['7/template-sets/1/ {"reps":9,"weight_kg":60}']);
  await answerNext();
  expect(saved()[1]).toBe('7/template-sets/2/ {"reps":8,"weight_kg":62.5}');
});

test('what was entered is sent at once when the phone goes into the pocket', async () => {
  render(<List />);
  await press(button('Increase Bench set 1 reps'));
  // The event alone says nothing about the direction. The page must read as hidden while the event
  // is handled.
  const state = jest.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  fireEvent(document, new Event('visibilitychange'));
  state.mockRestore();
  // Far less than the usual pause after a tap, so it was the hiding that sent the change.
  await untilSent();
  expect(saved()).toEqual(['7/template-sets/1/ {"reps":9,"weight_kg":60}']);
});

test('nothing is sent in the name of somebody else', async () => {
  render(<List />);
  await press(button('Increase Bench set 1 reps'));
  // The account goes while the change still waits for its pause to end. The second that follows
  // would be long enough to send it.
  act(resetInMemoryAccountState);
  await pass(1000);
  expect(saved()).toEqual([]);
  // The dropped change must not turn up as a failure for whoever comes next.
  expect(useStore.getState().workoutSyncError).toBeNull();
});

test('with a set goes its mark, and a refusal brings both back and says so', async () => {
  render(
    <>
      <List />
      <Feedback note={null} onNoteEnd={() => {}} />
    </>,
  );
  await press(button('Complete Bench set 3'));
  await press(button('Remove a set from Bench'));
  await untilSent();
  // Both the set and its tick are gone before the server has answered.
  expect(done()).toEqual([false, false]);
  await answerNext(400);
  // The third set returns with its tick, not as an open one.
  expect(done()).toEqual([false, false, true]);
  screen.getByText('Not changed: Too heavy.');
});

// With no repetitions planned there is nothing to log. The press puts the cursor into the field
// instead, and the same button works once 12 stands there.
test('a set without repetitions is not ticked off: its field opens for them', async () => {
  items = [{ ...plannedItem(7, 'Bench'), reps: 0, template_sets: [], sets: 1 }];
  await useStore.getState().loadWorkoutExercises('1', { force: true });
  render(<List />);
  await press(screen.getByText('Complete set'));
  const field = button('Bench set 1 reps');
  expect([done(), document.activeElement]).toEqual([[false], field]);
  fireEvent.change(field, { target: { value: '12' } });
  await press(screen.getByText('Complete set'));
  expect([shown(), done()]).toEqual([['12', '60 kg'], [true]]);
});

// Neither text is taken as a weight. Ticking the set off with the former 60 kg would log something
// that the person didn't mean, so the circle and the button both lead back to the field.
test.each(['62..5', '99999'])('a set with the weight "%s" is not ticked off with the former one', async (typed) => {
  render(<List />);
  await press(button('Edit Bench set 1 weight'));
  fireEvent.change(button('Bench set 1 weight'), { target: { value: typed } });
  fireEvent.blur(button('Bench set 1 weight'));
  await press(button('Complete Bench set 1'));
  await press(screen.getByText('Complete set'));
  await pass(1000);
  expect([done()[0], restLeft(), document.activeElement]).toEqual([false, undefined, button('Bench set 1 weight')]);
  expect(screen.getByRole('status').textContent).toMatch(/^Enter /);
  fireEvent.change(button('Bench set 1 weight'), { target: { value: '62.5' } });
  await press(button('Complete Bench set 1'));
  expect([shown().slice(0, 2), done()[0]]).toEqual([['8', '62.5 kg'], true]);
});

// With `saveAsDefault: false` the two sets exist for today only, as the plan has none. Later
// changes in the list have to follow them there instead of reaching the plan.
test("sets that were wanted in the player for today alone are trained, changed and taken away as today's", async () => {
  items = [{ ...plannedItem(7, 'Bench'), sets: 0, template_sets: [] }];
  await useStore.getState().loadWorkoutExercises('1', { force: true });
  render(<List />);
  await pass(0);
  const { updateExercise } = useWorkoutLoggingStore.getState();
  const want = (patch: object) => act(() => updateExercise('1', '7', { saveAsDefault: false, ...patch }));
  await want({ setCount: 2 });
  await want({ reps: 12 });
  expect(shown()).toEqual(['12', '0 kg', '12', '0 kg']);
  await press(button('Increase Bench set 2 reps'));
  await pass(340);
  await press(button('Add a set to Bench'));
  // The added set repeats set 2 with its 13 repetitions, not the 12 that were wanted for the
  // exercise.
  expect(shown()).toEqual(['12', '0 kg', '13', '0 kg', '13', '0 kg']);
  await press(button('Remove a set from Bench'));
  await press(button('Remove a set from Bench'));
  await press(button('Complete Bench set 1'));
  expect([shown(), done()]).toEqual([['12', '0 kg'], [true]]);
  // After changing, adding and removing sets, the plan on the server still hasn't been asked to
  // change.
  expect(saved().filter((request) => request.startsWith('7/'))).toEqual([]);
});

test('a new set repeats the last one as it was just entered, and stays while the server is away', async () => {
  render(<List />);
  await press(button('Increase Bench set 3 weight'));
  await press(screen.getByText('Add set'));
  await untilSent();
  await answerNext();
  // A 503 is no refusal: the set stays, and the request is sent again within the next two seconds.
  // Otherwise the `answerNext` after the pause would find nothing to answer.
  await answerNext(503);
  await pass(2000);
  await answerNext();
  // The new fourth set has the 62.5 kg that was entered for the third just before, not the 60 of
  // the plan.
  expect(shown().slice(-4)).toEqual(['8', '62.5 kg', '8', '62.5 kg']);
  expect(screen.queryByText(/^Not /)).toBeNull();
});

test('an exercise without sets leads to its first one', async () => {
  items = [{ ...plannedItem(7, 'Bench'), sets: 0, template_sets: [] }];
  await useStore.getState().loadWorkoutExercises('1', { force: true });
  render(<List />);
  // There is no set that could be completed yet, so adding one is the step on offer.
  expect(screen.queryByText('Complete set')).toBeNull();
  await press(screen.getByText('Add set'));
  // One set, with its repetitions and its weight. It shows while the server's answer is still due.
  expect(shown()).toHaveLength(2);
  screen.getByText('Complete set');
});

test("somebody else's workout can only be read", async () => {
  render(<List isOwner={false} />);
  // The button is still there under a label that says so, but pressing it leaves the 8 as it was.
  await press(button('Increase Bench set 1 reps, read only'));
  expect(shown()[0]).toBe('8');
  // No circles are drawn at all, since ticking off belongs to the owner.
  expect(done()).toEqual([]);
  expect(screen.getByText('Read-only workout template')).toBeTruthy();
  expect(screen.queryByText('Add set')).toBeNull();
});
