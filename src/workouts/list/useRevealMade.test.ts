/*
 * Checks when the list jumps to its top for a workout that was just made. The tests drive the real
 * store: `make` notes the new id, `tell` replaces the listed workouts, and `settled` lets the
 * awaited frame pass and counts the jumps. The mocked focus effect follows `mockIsShown`, which
 * takes effect with the next render.
 */
import { act, renderHook } from '@testing-library/react';

import { normalizeWorkout } from '../records';
import { useStore } from '../store';
import { useRevealMade } from './useRevealMade';

/**
 * Jest lets a mock factory use outer variables only if their names begin with "mock".
 */
let mockIsShown: boolean;
const mockUseEffect = jest.requireActual<typeof import('react')>('react').useEffect;
jest.mock('expo-router', () => ({
  useFocusEffect: (effect: () => void) =>
    mockUseEffect(() => (mockIsShown ? effect() : undefined), [effect, mockIsShown]),
}));

const goToTop = jest.fn();
const list = { current: { goToTop, reveal: jest.fn() } };
const open = () => renderHook(() => useRevealMade(list));
/** The list as it is now, the newest first. */
const tell = (...ids: string[]) =>
  act(() => useStore.setState({ workouts: ids.map((id) => normalizeWorkout({ id })) }));
const make = (id: string) => act(() => useStore.getState().noteMadeWorkout(id));

beforeEach(() => {
  mockIsShown = true;
  goToTop.mockClear();
  jest.useFakeTimers();
  useStore.setState(useStore.getInitialState(), true);
  tell('1');
});
afterEach(() => jest.useRealTimers());

/**
 * Counts since the test began, so a second 1 means that no further jump came.
 */
const settled = () => {
  act(() => jest.advanceTimersByTime(100));
  return goToTop.mock.calls.length;
};

test('goes to a new workout once, as soon as the list has it, and not for one that only arrives', () => {
  open();
  tell('2', '1');
  expect(settled()).toBe(0);
  make('3');
  expect(settled()).toBe(0);
  tell('3', '2', '1');
  expect(settled()).toBe(1);
  tell('4', '3', '2', '1');
  expect(settled()).toBe(1);
});

test('waits for the list to show again, also when the server has named the workout meanwhile', () => {
  const { rerender } = open();
  mockIsShown = false;
  rerender();
  make('own');
  tell('own', '1');
  expect(settled()).toBe(0);
  // The list now knows the workout as "2", and only `serverIds` still ties it to "own".
  act(() => useStore.setState({ serverIds: { own: '2' } }));
  tell('2', '1');
  mockIsShown = true;
  rerender();
  expect(settled()).toBe(1);
  rerender();
  expect(settled()).toBe(1);
});
