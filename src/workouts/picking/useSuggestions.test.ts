/*
 * Runs `useSuggestions` with the real exercise store against a fake server, under fake timers.
 * `open` renders the hook and gives short functions to type, search and read what shows, while
 * `asked` records each query that reaches the server. Together they check when a request goes out
 * as well as which answer ends up on the screen.
 */
import { act, renderHook } from '@testing-library/react';
import { useEffect as mockUseEffect } from 'react';

import { clearJsonCache } from '@/core/cache/jsonCache';
import { useExerciseStore } from '@/exercises/store';
import { server } from '@/native/http/fake';
import type { HttpAnswer } from '@/native/http/types';

import { useSuggestions } from './useSuggestions';

// Acts as if the screen were in front all the time: the effect runs on mounting and whenever it is
// a new function. Jest lets a mock factory use an outer variable only if its name begins with
// `mock`, hence the renamed import.
jest.mock('expo-router', () => ({ useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]) }));

// The server finds one exercise for every query, and calls it like the query.
let asked: string[];
/**
 * Lets a held answer go, by its query. Queries that begin with "slow" wait here until a test calls
 * their function.
 */
let slow: Map<string, () => void>;
server.answer = async ({ url }): Promise<HttpAnswer> => {
  const query = new URL(url, 'http://server').searchParams.get('q') ?? '';
  asked.push(query);
  if (query.startsWith('slow')) await new Promise<void>((resolve) => slow.set(query, resolve));
  return { status: 200, body: JSON.stringify([{ id: query, name: query }]) };
};

/**
 * The async variant lets promises settle between timers, so the fake server's answers arrive as
 * well.
 */
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

async function open(title: string) {
  const { result, unmount } = renderHook(() => useSuggestions(title));
  await pass(10);
  return {
    type: (text: string) => act(() => result.current.type(text)),
    search: () => act(() => void result.current.search()),
    shown: () => result.current.exercises.map(({ name }) => name),
    state: () => result.current,
    unmount,
  };
}

beforeEach(async () => {
  asked = [];
  slow = new Map();
  // An answer kept from an earlier test could stand in for a request that `asked` is expected to
  // list.
  await clearJsonCache();
  jest.useFakeTimers();
});
afterEach(() => jest.useRealTimers());

it('follows the title until somebody pauses in a search, and again when that is cleared', async () => {
  const { type, shown, state, unmount } = await open('Row');
  expect(shown()).toEqual(['Row']);
  type('s');
  await pass(1000);
  expect(state().isSearching).toBe(false);
  type('sq');
  await pass(200);
  type('squat');
  // Typing "squat" dropped the timer of "sq" after 200 ms and began a new one, so 1 ms before its
  // end neither has been asked for. The 20 ms that follow take it past 300.
  await pass(299);
  expect([shown(), state().isSearching, asked]).toEqual([['Row'], true, ['Row']]);
  await pass(20);
  expect([shown(), state().isSearching, asked]).toEqual([['squat'], false, ['Row', 'squat']]);
  type('');
  await pass(10);
  expect(shown()).toEqual(['Row']);
  unmount();
  expect(useExerciseStore.getState().suggestedExercises).toEqual([]);
});

it('searches at once by the keyboard’s key, and never goes back to what was searched before', async () => {
  const { type, search, shown, state } = await open('');
  expect([shown(), state().isLoading, asked]).toEqual([[], false, []]);
  type('slow one');
  search();
  await pass(10);
  expect([state().isLoading, asked]).toEqual([true, ['slow one']]);
  type('two ');
  search();
  await pass(10);
  expect(shown()).toEqual(['two']);
  // The older answer comes in after the newer one is shown, and must not replace it.
  slow.get('slow one')!();
  await pass(1000);
  expect([shown(), state().isSearching, asked]).toEqual([['two'], false, ['slow one', 'two']]);
});
