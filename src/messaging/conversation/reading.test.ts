import { startOver } from '@/testing/startOver';

import { useMessageStore } from '../store';
import { startReading } from './reading';

const viewerId = 1;
const actions = {
  hydrateOutbox: jest.fn(async () => {}),
  loadMessages: jest.fn(async () => {}),
  markRead: jest.fn(async () => {}),
};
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
const calls = () =>
  [actions.hydrateOutbox, actions.loadMessages, actions.markRead].map(({ mock }) => mock.calls.length);

it('prepares sending, loads what is new and marks it as read', async () => {
  startReading('a', viewerId, onProblem);
  await pass(0);
  expect(actions.hydrateOutbox).toHaveBeenCalledWith({ id: viewerId });
  expect(calls()).toEqual([1, 1, 1]);
  expect(onProblem).not.toHaveBeenCalled();
});

it('tries three more times, later and later', async () => {
  actions.hydrateOutbox.mockRejectedValue(new Error('The keys are gone.'));
  startReading('a', viewerId, onProblem);
  const tries = [];
  for (const wait of [0, 1499, 1, 2999, 1, 5999, 1, 60_000]) {
    await pass(wait);
    tries.push(actions.hydrateOutbox.mock.calls.length);
  }
  expect(tries).toEqual([1, 1, 2, 2, 3, 3, 4, 4]);
  expect(onProblem).toHaveBeenLastCalledWith('The keys are gone.');
  expect(actions.markRead).not.toHaveBeenCalled();
});

it('goes on with nothing once it has ended', async () => {
  actions.hydrateOutbox.mockRejectedValueOnce(new Error('Not yet.'));
  const end = startReading('a', viewerId, onProblem);
  await pass(1000);
  end();
  await pass(10_000);
  expect(calls()).toEqual([1, 1, 0]);
});

it('marks nothing as read that could not be loaded', async () => {
  useMessageStore.setState({ messagesFailed: { a: true } });
  startReading('a', viewerId, onProblem);
  await pass(0);
  expect(calls()).toEqual([1, 1, 0]);
});
