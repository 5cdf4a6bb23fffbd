/*
 * Runs the real league store and service against a fake server. The server looks its answers up in
 * the shared `answers` table, so a test changes what the server says by changing the table. One
 * test follows a closed ceremony through a late answer and a reset of the memory; the other checks
 * that the three boards load together or not at all.
 */
import { clearJsonCache } from '@/core/cache/jsonCache';
import { resetInMemoryAccountState } from '@/core/session/viewer';
import { sentRequests, server } from '@/native/http/fake';
import { json, noAnswer, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useLeagueStore } from './store';

const store = useLeagueStore.getState;
const ceremony = { outcome: 'promoted', rank: 3, tier: 'ridge', newTier: 'summit', xp: 540, km: 12, activeDays: 5 };
const board = {
  tier: 'summit',
  week: { secondsRemaining: 600 },
  level: { level: 9 },
  me: null,
  standings: [],
  ceremony,
};

let answers: Record<string, object | undefined>;

beforeEach(async () => {
  startOver();
  await clearJsonCache();
  jest.spyOn(console, 'error').mockImplementation(() => {});
  answers = { me: board, friends: { standings: [] }, runners: { standings: [] }, ack: {} };
  // The last but one piece of the path picks the answer: `/api/leagues/me/` gives `me` and
  // `/api/leagues/ceremony/ack/` gives `ack`. An entry that is undefined or absent becomes a 500.
  server.answer = ({ url }) => {
    const answer = answers[new URL(url).pathname.split('/').at(-2)!];
    return answer ? json(answer) : json({}, 500);
  };
});

test('a result that was seen is celebrated neither from the kept board nor by an answer that is older', async () => {
  await store().loadBoards();
  expect(store()).toMatchObject({ board: { ceremony }, reachedLevel: null });

  // This load starts before the ceremony is closed and its answer still carries it, so the store
  // has to recognise the result and drop it.
  const late = store().loadBoard();
  store().closeCeremony();
  await late;
  await settle();
  expect(store().board!.ceremony).toBeUndefined();
  expect(JSON.parse(String(sentRequests.find(({ method }) => method === 'POST')!.body))).toHaveProperty('client_date');

  // With the store's memory reset and no server, the board can only come from what the device
  // kept, and that must already lack the ceremony.
  resetInMemoryAccountState();
  server.answer = noAnswer;
  await store().loadBoards();
  expect(store()).toMatchObject({ board: { tier: 'summit' }, reachedLevel: 9 });
  expect(store().board!.ceremony).toBeUndefined();
});

test('a board that is missing leaves all three as they were, and nobody takes it for an empty one', async () => {
  answers.runners = undefined;
  await store().loadBoards();
  expect(store()).toMatchObject({ board: null, friends: null, runners: null, isLoading: false });

  answers.runners = { standings: [] };
  await store().loadBoards();
  answers = {};
  await store().loadBoards();
  expect(store()).toMatchObject({ board: { tier: 'summit' }, friends: [], runners: [], isLoading: false });
});
