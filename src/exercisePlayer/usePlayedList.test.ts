/*
 * Tests usePlayedList together with useOwnExercises on the real exercise store, where only the
 * fetching functions are replaced. Each test sets up the store, renders the hook and reads what it
 * shows. The mocked fetches deliver exercises by writing them to the store, since that is where
 * the hook looks for them; of the promise's value it only checks whether it is null.
 */
import { act, renderHook } from '@testing-library/react';
import { useEffect as mockUseEffect } from 'react';

import * as connectivity from '@/core/connectivity';
import { normalizeExercise } from '@/exercises/records';
import { useExerciseStore } from '@/exercises/store';
import { useOwnExercises } from './exerciseSource';
import { usePlayedList } from './usePlayedList';

// Runs the focus effect like a plain effect, so that no navigator is needed. Jest lifts this call
// above the imports and lets the factory use outside variables only if their names begin with
// "mock".
jest.mock('expo-router', () => ({ useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]) }));

const listOf = (...ids: string[]) => ids.map((id) => normalizeExercise({ id }));
const fetchExerciseById = jest.fn();
const fetchMoreMyExercises = jest.fn();

function open(firstId?: string) {
  const { result } = renderHook(() => usePlayedList(firstId, useOwnExercises()));
  return {
    // Gives the id, the place counted from 1 and the length of the list. result.current is read at
    // each call, so that it belongs to the latest render.
    shown: () => [result.current.exercise?.id, result.current.index + 1, result.current.exercises.length],
    // The async act also waits for what follows a promise, such as the step onto a page that had
    // to be loaded first.
    next: () => act(async () => result.current.showNext?.()),
    previous: () => act(async () => result.current.showPrevious?.()),
    others: () => act(async () => result.current.showOthers?.()),
    canGo: () => [Boolean(result.current.showPrevious), Boolean(result.current.showNext)],
  };
}

beforeEach(() => {
  // Drops the implementations too, so a fetch gives undefined until a test says otherwise.
  jest.resetAllMocks();
  // The true replaces the whole state instead of merging, so nothing like the next page of an
  // earlier test is left over.
  useExerciseStore.setState(useExerciseStore.getInitialState(), true);
  useExerciseStore.setState({
    fetchExerciseById,
    fetchMoreMyExercises,
    fetchMyExercises: async () => {},
    myExercises: listOf('1', '2', '3'),
    myExercisesAnswer: 'known',
  });
});

it('begins with the exercise that was asked for and goes through the list', async () => {
  const player = open('2');
  expect(player.shown()).toEqual(['2', 2, 3]);
  await player.next();
  expect([player.shown(), player.canGo()]).toEqual([
    ['3', 3, 3],
    [true, false],
  ]);
  await player.previous();
  await player.previous();
  expect([player.shown(), player.canGo()]).toEqual([
    ['1', 1, 3],
    [false, true],
  ]);
  // New exercises come in on top.
  act(() => useExerciseStore.setState({ myExercises: listOf('0', '1', '2', '3') }));
  // Still "1", but now second of four: the hook holds on to the id and works out the index anew.
  expect(player.shown()).toEqual(['1', 2, 4]);
});

it('goes on with the next page, and not back to where it began', async () => {
  useExerciseStore.setState({ myExercisesNextPage: 'more' });
  fetchMoreMyExercises.mockImplementation(async () =>
    useExerciseStore.setState({ myExercises: listOf('1', '2', '3', '4', '5'), myExercisesNextPage: null }),
  );
  const player = open('3');
  await player.next();
  // The new page begins at the old length of the list: index 3 of the five is "4", in fourth
  // place.
  expect(player.shown()).toEqual(['4', 4, 5]);
});

it("fetches somebody else's exercise and shows it after the own ones", async () => {
  fetchExerciseById.mockImplementation(async () => useExerciseStore.setState({ exercises: listOf('8', '9') }));
  const player = open('9');
  await act(async () => {});
  // Only "9" is taken from the fetched ones and put behind the three own exercises; "8" was not
  // asked for.
  expect(player.shown()).toEqual(['9', 4, 4]);
  expect(useExerciseStore.getState().myExercises).toHaveLength(3);
});

it('shows what a link leads to without waiting for the list, and keeps it when that comes', async () => {
  useExerciseStore.setState({ myExercises: [], myExercisesAnswer: 'none' });
  fetchExerciseById.mockImplementation(async () => useExerciseStore.setState({ exercises: listOf('2') }));
  const player = open('2');
  await act(async () => {});
  expect(player.shown()).toEqual(['2', 1, 1]);
  act(() => useExerciseStore.setState({ myExercises: listOf('1', '2', '3'), myExercisesAnswer: 'known' }));
  expect(player.shown()).toEqual(['2', 2, 3]);
});

it("asks once for an exercise that can't be had, and takes no other for it unless one wants to", async () => {
  fetchExerciseById.mockImplementation(async () => useExerciseStore.setState({ exercises: [] }));
  const player = open('9');
  await act(async () => {});
  // A changed list makes the hook run again while "9" is still missing, which must not lead to a
  // second fetch.
  act(() => useExerciseStore.setState({ myExercises: listOf('0', '1', '2') }));
  // The place isn't found, and index falls back to 0, so 1 is read here although no exercise
  // shows.
  expect(player.shown()).toEqual([undefined, 1, 3]);
  expect(fetchExerciseById).toHaveBeenCalledTimes(1);
  await player.others();
  expect(player.shown()).toEqual(['0', 1, 3]);
});

it('asks again for what a link leads to when the connection is back', async () => {
  const listeners: ((isOnline: boolean) => void)[] = [];
  const subscribe = jest.spyOn(connectivity, 'subscribeConnectivity').mockImplementation((listener) => {
    listeners.push(listener);
    return () => {};
  });
  // The null is remembered in isMissing, and that is what makes the returning connection fetch "9"
  // once more.
  fetchExerciseById.mockResolvedValueOnce(null).mockImplementation(async () => {
    useExerciseStore.setState({ exercises: listOf('9') });
  });
  const player = open('9');
  await act(async () => {});
  expect(player.shown()).toEqual([undefined, 1, 3]);
  await act(async () => listeners.forEach((listener) => listener(true)));
  expect(player.shown()).toEqual(['9', 4, 4]);
  subscribe.mockRestore();
});

it('tells a list that nobody answered for from an empty one, and asks again for everything', async () => {
  const fetchMyExercises = jest.fn(async () => {});
  useExerciseStore.setState({ myExercises: [], myExercisesAnswer: 'failed', fetchMyExercises });
  fetchExerciseById.mockResolvedValue(null);
  const { result } = renderHook(() => usePlayedList('9', useOwnExercises()));
  await act(async () => {});
  expect(result.current).toMatchObject({ exercise: undefined, isLoading: false, hasFailed: true });
  fetchExerciseById.mockImplementation(async () => useExerciseStore.setState({ exercises: listOf('9') }));
  await act(async () => result.current.retry());
  expect(result.current).toMatchObject({ exercise: { id: '9' }, isLoading: false });
  // Once when the list was first shown, and once through retry.
  expect(fetchMyExercises).toHaveBeenCalledTimes(2);
});
