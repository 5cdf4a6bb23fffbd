import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';

import { BASE_URL } from '@/core/address';
import { clearJsonCache } from '@/core/cache/jsonCache';
import { useProfileStore } from '@/core/profile/store';
import { resetInMemoryAccountState } from '@/core/viewer';
import { sentRequests, server } from '@/native/http/fake';
import type { HttpAnswer } from '@/native/http/types';

import { useStore } from '../store';
import { InlineWorkoutExerciseLogger } from './InlineWorkoutExerciseLogger';
import { useListLogging } from './listLogging';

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
/** Changes wait here until the test lets the server answer them. */
let waiting: ((status: number) => Promise<void>)[];

server.answer = ({ method, url, body }): HttpAnswer | Promise<HttpAnswer> => {
  const answer = () => ({ status: 200, body: JSON.stringify({ id: 1, exercises: items }) });
  if (method === 'GET') return answer();
  const [, itemId, setNumber] = /exercise-items\/(\d+)\/(?:template-sets\/(\d+))?/.exec(url)!;
  return new Promise((resolve) => {
    waiting.push(async (status) => {
      const change = JSON.parse(String(body));
      if (status === 200) {
        items = items.map((item) => {
          if (item.id !== Number(itemId)) return item;
          if (!setNumber) return { ...item, ...change, template_sets: item.template_sets.slice(0, change.sets) };
          const sets = item.template_sets.map((set) =>
            set.set_number === Number(setNumber) ? { ...set, ...change } : set,
          );
          return { ...item, template_sets: sets };
        });
      }
      await act(async () => {
        resolve(status === 200 ? answer() : { status, body: '' });
        await jest.advanceTimersByTimeAsync(0);
      });
    });
  });
};
const answerNext = async (status = 200) => waiting.shift()!(status);
const saved = () =>
  sentRequests
    .filter(({ method }) => method !== 'GET')
    .map(({ url, body }) => `${url.replace(`${BASE_URL}/api/workouts/1/exercise-items/`, '')} ${body}`);

function List({ isOwner = true }) {
  const workouts = [{ id: '1', title: 'Push', exercises: [], isOwner }];
  const workoutExercisesById = useStore((store) => store.workoutExercisesById);
  const { expanded, toggle, loggerProps } = useListLogging({ isLoggedIn: true, workouts, workoutExercisesById });
  const planned = workoutExercisesById['1'] ?? [];
  const open = planned.find(({ workoutExerciseId }) => workoutExerciseId === expanded?.workoutExerciseId);
  return (
    <>
      {planned.map(({ name, workoutExerciseId = '' }) => (
        <button key={name} onClick={() => toggle({ workoutId: '1', workoutExerciseId })}>
          {name}
        </button>
      ))}
      {open && <InlineWorkoutExerciseLogger workoutId="1" item={open} readOnly={!isOwner} {...loggerProps} />}
    </>
  );
}

const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
/** By its label: to ask for roles takes seconds on a page with that many styles. */
const button = (label: string) => screen.getAllByLabelText(label)[0]!;
const tile = (exercise: string) => screen.getAllByText(exercise)[0]!;
const all = (role: string) => [...document.querySelectorAll(`[role=${role}]`)];
const press = async (element: HTMLElement) => {
  fireEvent.click(element);
  await pass(0);
};
const shown = () => all('spinbutton').map((stepper) => stepper.getAttribute('aria-valuetext'));
const done = () => all('checkbox').map((mark) => mark.getAttribute('aria-checked') === 'true');
const restLeft = () => all('timer')[0]?.getAttribute('aria-label');

beforeEach(async () => {
  jest.useFakeTimers();
  resetInMemoryAccountState();
  await clearJsonCache();
  items = [plannedItem(7, 'Bench'), plannedItem(8, 'Squat')];
  waiting = [];
  await useStore.getState().loadWorkoutExercises('1', { force: true });
  sentRequests.length = 0;
  useProfileStore.setState({ defaultWorkoutRestSec: 90 });
});
afterEach(() => {
  cleanup();
  jest.useRealTimers();
});

test('a burst of taps is saved once, and outlives what the server says of another set', async () => {
  render(<List />);
  await press(button('Increase Bench set 1 weight'));
  await press(button('Increase Bench set 1 weight'));
  await press(button('Increase Bench set 1 weight'));
  await pass(319);
  expect(saved()).toEqual([]);
  await pass(1);
  expect(saved()).toEqual(['7/template-sets/1/ {"reps":8,"weight_kg":67.5}']);

  await press(button('Increase Bench set 2 reps'));
  await answerNext();
  expect(shown().slice(0, 4)).toEqual(['8', '67.5 kg', '9', '60 kg']);
  await press(button('Increase Bench set 2 reps'));
  await pass(320);
  expect(saved()[1]).toBe('7/template-sets/2/ {"reps":10,"weight_kg":60}');
});

test('a refused change goes back with its message, and can be sent again without typing it', async () => {
  render(<List />);
  await press(button('Decrease Bench set 1 reps'));
  await pass(320);
  await answerNext(503);
  expect(shown()[0]).toBe('8');
  expect(useStore.getState().workoutSyncError).toMatch(/^Could not save workout template set/);
  await press(button('Try again'));
  await answerNext();
  expect(shown()[0]).toBe('7');
  expect(screen.queryByText(/Not saved/)).toBeNull();
});

test('completing saves the set as it stands, once, and only then marks it and shows the rest that began with the tap', async () => {
  render(<List />);
  await press(button('Increase Bench set 1 reps'));
  await press(button('Complete Bench set 1'));
  await pass(1000);
  expect(saved()).toEqual(['7/template-sets/1/ {"reps":9,"weight_kg":60}']);
  expect([done(), restLeft()]).toEqual([[false, false, false], undefined]);
  await answerNext(503);
  expect([done(), restLeft()]).toEqual([[false, false, false], undefined]);

  await press(button('Complete Bench set 1'));
  await pass(5000);
  await answerNext();
  expect([done(), restLeft()]).toEqual([[true, false, false], 'Rest 01:25 remaining']);
});

test('the second tap of a double tap hits nothing, wherever the buttons have gone', async () => {
  render(<List />);
  const takesTouches = (element: HTMLElement) => element.closest('[aria-disabled=true]') === null;
  /** The button below the circles. */
  const completeNext = () => screen.getAllByLabelText(/^Complete Bench set/).at(-1)!;
  const moved = () => [button('Mark incomplete Bench set 1'), button('Skip rest'), completeNext()].map(takesTouches);

  await press(completeNext());
  await answerNext();
  expect(moved()).toEqual([false, false, false]);
  // Whoever ticks off one set after the other needn't wait.
  expect(takesTouches(button('Complete Bench set 3'))).toBe(true);
  await pass(400);
  expect(moved()).toEqual([true, true, true]);
  await press(button('Skip rest'));
  expect([button('Complete Bench set 3'), completeNext()].map(takesTouches)).toEqual([false, false]);
});

test('two sets that are completed at the same time are both marked, also when another exercise is open by then', async () => {
  render(<List />);
  await press(button('Complete Bench set 3'));
  await press(button('Complete Bench set 1'));
  await press(tile('Squat'));
  await answerNext();
  await answerNext();
  expect(done()).toEqual([false, false, false]);
  await press(tile('Bench'));
  expect(done()).toEqual([true, false, true]);
});

test('opening a set again ends the rest that its exercise began, and no other', async () => {
  render(<List />);
  await press(button('Complete Bench set 1'));
  await answerNext();
  await press(tile('Squat'));
  await press(button('Complete Squat set 1'));
  await answerNext();
  await press(tile('Bench'));
  await press(button('Mark incomplete Bench set 1'));
  expect([done()[0], restLeft()]).toEqual([false, 'Rest 01:30 remaining']);
  await press(tile('Squat'));
  await press(button('Mark incomplete Squat set 1'));
  expect(restLeft()).toBeUndefined();
  expect(saved()).toHaveLength(2);
});

test('what was entered is sent when the exercise is closed, even out of the field that it is typed in', async () => {
  render(<List />);
  await press(button('Increase Bench set 1 reps'));
  await press(button('Edit Bench set 2 weight'));
  fireEvent.change(button('Bench set 2 weight'), { target: { value: '62,5' } });
  await press(button('Collapse Bench'));
  expect(saved()).toEqual(['7/template-sets/1/ {"reps":9,"weight_kg":60}']);
  await answerNext();
  expect(saved()[1]).toBe('7/template-sets/2/ {"reps":8,"weight_kg":62.5}');
});

test('what was entered is sent at once when the phone goes into the pocket', async () => {
  render(<List />);
  await press(button('Increase Bench set 1 reps'));
  const state = jest.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  fireEvent(document, new Event('visibilitychange'));
  state.mockRestore();
  await pass(0);
  expect(saved()).toEqual(['7/template-sets/1/ {"reps":9,"weight_kg":60}']);
});

test('nothing is sent in the name of somebody else', async () => {
  render(<List />);
  await press(button('Increase Bench set 1 reps'));
  act(resetInMemoryAccountState);
  await pass(1000);
  expect(saved()).toEqual([]);
  expect(useStore.getState().workoutSyncError).toBeNull();
});

test('with a set goes its mark, and a refusal brings the set back without it', async () => {
  render(<List />);
  await press(button('Complete Bench set 3'));
  await answerNext();
  await press(button('Remove a set from Bench'));
  expect(done()).toEqual([false, false]);
  await answerNext(500);
  expect(done()).toEqual([false, false, false]);
  expect(useStore.getState().workoutSyncError).toMatch(/^Could not save exercise logging changes/);
});

test('a new set repeats the last one as it was just entered', async () => {
  render(<List />);
  await press(button('Increase Bench set 3 weight'));
  await press(screen.getByText('Add set'));
  expect(shown().slice(-2)).toEqual(['8', '62.5 kg']);
});

test("somebody else's workout can only be read", async () => {
  render(<List isOwner={false} />);
  await press(button('Increase Bench set 1 reps, read only'));
  expect(shown()[0]).toBe('8');
  expect(done()).toEqual([]);
  expect(screen.getByText('Read-only workout template')).toBeTruthy();
  expect(screen.queryByText('Add set')).toBeNull();
});
