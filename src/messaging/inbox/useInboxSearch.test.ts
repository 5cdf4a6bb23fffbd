/*
 * Follows a search from typing to answer, with fake timers for the pause and requests held open
 * until the test answers them. It checks both what is sent and what the hook reports in between.
 */
import { act, renderHook } from '@testing-library/react';

import { sentRequests } from '@/native/http/fake';
import { answerLater } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useInboxSearch } from './useInboxSearch';

beforeEach(() => {
  startOver(1);
  jest.useFakeTimers();
});
afterEach(() => jest.useRealTimers());

it('asks once for what was typed, and says that it searches from the first letter to the answer', async () => {
  const waiting = answerLater();
  const { result } = renderHook(useInboxSearch);
  // Each text gets its own act, so the hook renders between them as it does with real typing.
  for (const text of ['M', 'Mi', 'Mia ']) act(() => result.current.onType(text));
  expect(result.current).toMatchObject({ query: 'Mia', isSearching: true });
  // The pause of 250 ms has not passed, yet isSearching is already true.
  expect(waiting).toHaveLength(0);
  await act(() => jest.advanceTimersByTimeAsync(250));
  expect(sentRequests.map(({ url }) => new URL(url).search)).toEqual(['?q=Mia']);
  expect(result.current.isSearching).toBe(true);
  waiting[0]!.answer([{ id: 2, username: 'mia' }]);
  await act(() => jest.advanceTimersByTimeAsync(0));
  expect(result.current).toMatchObject({ isSearching: false, people: [{ id: 2, username: 'mia' }] });

  act(() => result.current.onType('  '));
  expect(result.current).toMatchObject({ query: '', isSearching: false, people: [] });
  await act(() => jest.advanceTimersByTimeAsync(250));
  // Still the one earlier request: a blank query is passed on as null and asks nothing.
  expect(waiting).toHaveLength(1);
});

it('finds a name also as it is shown, with its @', () => {
  const { result } = renderHook(useInboxSearch);
  act(() => result.current.onType(' @mia'));
  expect(result.current).toMatchObject({ text: ' @mia', query: 'mia' });
});
