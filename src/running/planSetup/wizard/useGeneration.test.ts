/*
 * Runs the generation hook on fake timers against stores whose actions are replaced. The faked
 * server takes 500 ms, while the hook holds a success back until its messages could be read, 5 ×
 * 550 + 300 = 3050 ms. The tests step through that time and check the messages, the dialog, the
 * added race and the final result.
 */
import { act, renderHook } from '@testing-library/react';

import { useDialogStore } from '@/shell/dialog/appAlert';

import { useRacesStore } from '../../races/store';
import { useRunningStore } from '../../store';
import { useGeneration } from './useGeneration';

const onDone = jest.fn();
/**
 * Fails on purpose: the first test still expects true, because a plan counts without its race.
 */
const addRace = jest.fn().mockRejectedValue(new Error('lost'));
const wait = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

/** The server answers after half a second. */
function start(isRefused = false) {
  const setupPlan = () =>
    new Promise<void>((resolve, reject) =>
      setTimeout(() => (isRefused ? reject(new Error('Choose a race that is closer.')) : resolve()), 500),
    );
  useRunningStore.setState({ setupPlan });
  const hook = renderHook(() => useGeneration());
  const race = { eventId: 'e', distanceM: 5000 };
  act(() => void hook.result.current.generate({ request: { goal_type: 'race' }, race }).then(onDone));
  return hook;
}

beforeEach(() => {
  jest.useFakeTimers();
  onDone.mockReset();
  // Clearing forgets the calls but keeps the rejection, which a reset would drop.
  addRace.mockClear();
  useRacesStore.setState({ addRace });
  useDialogStore.getState().close();
});
afterEach(() => jest.useRealTimers());

test('tells what is being done, and adds the race once the plan stands', async () => {
  const { result } = start();
  expect(result.current.message).toBe('Analyzing your recent running…');
  // Four ticks of 550 ms lead to the last message.
  await wait(2200);
  expect(result.current.message).toBe('Finalizing your plan…');
  expect(addRace).not.toHaveBeenCalled();
  // 2200 + 850 reaches the 3050 ms exactly.
  await wait(850);
  expect(addRace).toHaveBeenCalledWith('e', 5000);
  expect(onDone).toHaveBeenCalledWith(true);
});

test('a refusal shows at once, and adds no race', async () => {
  const { result } = start(true);
  await wait(500);
  expect(useDialogStore.getState().config?.message).toBe('Choose a race that is closer.');
  expect(result.current.message).toBeNull();
  await wait(5000);
  expect(onDone).toHaveBeenCalledWith(false);
  expect(addRace).not.toHaveBeenCalled();
});

test('who has left the wizard is not taken anywhere', async () => {
  start().unmount();
  await wait(5000);
  expect(onDone).toHaveBeenCalledWith(false);
});
