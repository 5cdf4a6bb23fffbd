/*
 * Runs the duplicate lookup against a fake server and compares just the id that comes back.
 */
import { sentRequests, server } from '@/native/http/fake';
import { NoAnswerError } from '@/native/http/types';

import { findDuplicateExerciseForTitle } from './matches';

const duplicateOf = async (title: string) => (await findDuplicateExerciseForTitle(title))?.id;
const suggest = (...names: string[]) => {
  // The leading Press has no id, so findMatches drops it and that title finds no duplicate.
  const results = [{ name: 'Press' }, ...names.map((name, index) => ({ id: index + 1, name }))];
  server.answer = () => ({ status: 200, body: JSON.stringify({ results }) });
};

it.each([
  ['Bench Press', '2'],
  ['  bench   PRESS ', '2'],
  ['Press', undefined],
  ['Benchpress', undefined],
])('knows an exercise by its title "%s"', async (title, id) => {
  // The narrow variant gets id 1 and the double-blank one id 2; only the latter equals "bench
  // press" once normalized.
  suggest('Bench Press (narrow)', 'Bench  press');
  expect(await duplicateOf(title)).toBe(id);
});

it('neither asks for a single letter nor holds up a title when the server is silent', async () => {
  suggest('B');
  sentRequests.length = 0;
  expect(await duplicateOf(' B ')).toBeUndefined();
  expect(sentRequests).toEqual([]);
  server.answer = () => {
    throw new NoAnswerError('network');
  };
  jest.spyOn(console, 'warn').mockReturnValue();
  expect(await duplicateOf('Bench Press')).toBeUndefined();
});
