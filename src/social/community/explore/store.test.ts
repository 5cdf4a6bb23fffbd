/*
 * Drives the explore store against a fake server whose answers are held back until the test gives
 * or loses them. That lets a test answer requests out of order and look at the state in between.
 * The first test covers the pause and outdated answers, the second what a failure leaves in the
 * list.
 */
import { sentRequests } from '@/native/http/fake';
import { answerLater, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { createExplore } from './store';

const people = (...names: string[]) => names.map((username, id) => ({ id, username }));

beforeEach(() => {
  startOver();
  jest.spyOn(console, 'error').mockImplementation(() => {});
});

it('searches once somebody pauses, and drops the answer to an earlier search', async () => {
  const waiting = answerLater();
  const useExplore = createExplore();
  const shown = () => useExplore.getState().people.map(({ username }) => username);
  const { type, showTab } = useExplore.getState();

  // Each letter cancels the timer of the one before, so just 'ana' goes out. Settling for 400
  // outlasts the store's pause of 350 ms.
  for (const text of ['a', 'an', 'ana']) type(text);
  await settle(400);
  type('ben');
  await settle(400);
  expect(waiting.map(({ url }) => new URL(url).search)).toEqual(['?q=ana', '?q=ben']);
  // The newer request is answered first. The answer for 'ana' then arrives with an outdated number
  // and must change nothing.
  waiting[1]!.answer(people('ben'));
  await settle();
  waiting[0]!.answer(people('ana', 'anabel'));
  await settle();
  expect([shown(), useExplore.getState().searching]).toEqual([['ben'], false]);

  showTab('exercises');
  await settle();
  expect(sentRequests.at(-1)?.url).toContain('/api/exercises/suggest/?q=ben&limit=30');
  // Emptying the field outdates the exercise search still under way, and 'x' is gone before its
  // pause ends. So there is no fourth request.
  type('');
  waiting[2]!.answer([{ id: 1, name: 'Bench press' }]);
  type('x');
  type('');
  await settle(400);
  expect(useExplore.getState()).toMatchObject({ people: [], exercises: [], searching: false });
  expect(waiting).toHaveLength(3);
});

it('says so when nobody answered, and keeps only what the same words have found', async () => {
  const waiting = answerLater();
  const useExplore = createExplore();
  useExplore.getState().type('ana');
  void useExplore.getState().search();
  await settle();
  waiting[0]!.answer(people('ana'));
  await settle();
  // The same words again: the list they found before survives the lost answer.
  void useExplore.getState().search();
  await settle();
  waiting[1]!.lose();
  await settle();
  expect(useExplore.getState()).toMatchObject({ hasFailed: true, searching: false, people: [{ username: 'ana' }] });

  // Other words: people found for 'ana' must not stand under 'ben'.
  useExplore.getState().type('ben');
  void useExplore.getState().search();
  await settle();
  waiting[2]!.lose();
  await settle();
  expect(useExplore.getState()).toMatchObject({ hasFailed: true, people: [] });
});
