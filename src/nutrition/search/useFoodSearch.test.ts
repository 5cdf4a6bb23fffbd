/*
 * Drives the search hook by typing and by answering its requests by hand, in an order of the
 * test's choosing. This shows which text leads to a request and which foods are listed while an
 * answer is late, lost or still to come.
 */
import { act, renderHook } from '@testing-library/react';

import { answerLater, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useFoodSearch } from './useFoodSearch';

beforeEach(() => startOver());

const answerOf = (...names: string[]) => ({ results: names.map((name) => ({ name })) });
/**
 * Longer than the pause of 450 ms after which a query is sent.
 */
const rest = () => act(() => settle(520));

test('asks once for each pause, and drops an answer that somebody has typed over', async () => {
  const waiting = answerLater();
  const { result } = renderHook(useFoodSearch);
  const type = (text: string) => act(() => result.current.onType(text));
  const names = () => result.current.foods.map(({ name }) => name);

  // Trimmed, this is one letter and too short to search. "eg" is long enough but is typed over
  // within its pause, so only "egg" is sent.
  type(' e ');
  type('eg');
  type(' egg ');
  expect(result.current.isSearching).toBe(true);
  await rest();
  expect(waiting.map(({ url }) => new URL(url).searchParams.get('q'))).toEqual(['egg']);

  type('egg w');
  await rest();
  waiting[1]!.answer(answerOf('Egg white'));
  await rest();
  // The older request is answered last, and its foods must not replace those of the newer one.
  waiting[0]!.answer(answerOf('Egg', 'Eggnog'));
  await rest();
  expect(names()).toEqual(['Egg white']);

  // What fits the longer word stays until its answer comes, and when none comes.
  type('egg white');
  expect(names()).toEqual(['Egg white']);
  await rest();
  waiting[2]!.lose();
  await rest();
  expect(result.current).toMatchObject({ hasFailed: true, isSearching: false });
  expect(names()).toEqual(['Egg white']);
  act(() => result.current.retry());
  expect(result.current).toMatchObject({ hasFailed: false, isSearching: true, foods: [{ name: 'Egg white' }] });
  // Shorter than the typing pause: a retry is sent without waiting for it.
  await act(() => settle(50));
  waiting[3]!.answer(answerOf('Egg white', 'Egg white, dried'));
  await rest();
  expect(names()).toEqual(['Egg white', 'Egg white, dried']);

  type('');
  expect(result.current).toMatchObject({ hasFailed: false, isSearching: false, foods: [] });
});

test('shows what the device keeps of an earlier search while the server is silent', async () => {
  const waiting = answerLater();
  const { result } = renderHook(useFoodSearch);
  act(() => result.current.onType('oats'));
  await rest();
  waiting[0]!.answer(answerOf('Rolled oats'));
  await rest();
  act(() => result.current.onType(''));
  // The capital makes no difference to what is found on the device.
  act(() => result.current.onType('Oats'));
  await rest();
  // The second request did go out and is still open, yet the kept foods count as an answer.
  expect(waiting).toHaveLength(2);
  expect(result.current).toMatchObject({ isSearching: false, foods: [{ name: 'Rolled oats' }] });
});
