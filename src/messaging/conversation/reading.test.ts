/*
 * Checks how startReading repeats a failed start and what it reports, with mocked store actions
 * and fake timers.
 */
import { ApiRequestError } from '@/core/api/apiRequest';
import { startOver } from '@/testing/startOver';

import { useMessageStore } from '../store';
import { startReading } from './reading';

const actions = { hydrateOutbox: jest.fn(async () => {}), readNewest: jest.fn(async () => {}) };
const onProblem = jest.fn();

beforeEach(() => {
  startOver();
  jest.useFakeTimers();
  jest.resetAllMocks();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  useMessageStore.setState(actions);
});
afterEach(() => jest.useRealTimers());

const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);

it('tries to get ready three more times, later and later, until it has ended', async () => {
  actions.hydrateOutbox.mockRejectedValue(new Error('The keys are gone.'));
  startReading('a', 1, onProblem);
  const tries = [];
  // Steps to just before and then onto each try: they come at 0 and after further waits of 1500,
  // 3000 and 6000 ms. The last minute shows that no fifth follows.
  for (const wait of [0, 1499, 1, 2999, 1, 5999, 1, 60_000]) {
    await pass(wait);
    tries.push(actions.hydrateOutbox.mock.calls.length);
  }
  expect(tries).toEqual([1, 1, 2, 2, 3, 3, 4, 4]);
  expect(onProblem).toHaveBeenLastCalledWith('The keys are gone.');
  expect(actions.readNewest.mock.calls).toEqual([['a']]);

  const end = startReading('b', 1, onProblem);
  await pass(1000);
  end();
  await pass(10_000);
  // Four tries for the first conversation and one for the second, which ended at 1000 ms, before
  // its next was due.
  expect(actions.hydrateOutbox).toHaveBeenCalledTimes(5);
});

it('speaks of a lost connection only when no other try follows', async () => {
  actions.hydrateOutbox.mockRejectedValue(new ApiRequestError('Network Error'));
  startReading('a', 1, onProblem);
  // The last try comes at 1500 + 3000 + 6000 = 10,500 ms, so after 10,000 nothing may be reported
  // yet.
  await pass(10_000);
  expect(onProblem).not.toHaveBeenCalled();
  await pass(1000);
  expect(onProblem.mock.calls).toEqual([['Could not reach the server. Check your connection.']]);
});
