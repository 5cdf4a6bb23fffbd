/*
 * Tests what becomes of a live run when its screen closes: it waits for the next screen while the
 * app is in the background, and ends otherwise or with the account. Real sessions run against a
 * mocked phone, and calls of stopTask show whether following has ended. Fixes enter through the
 * handler caught from defineTask.
 */
import { isSessionHeld } from '@/core/session/hold';
import { resetInMemoryAccountState } from '@/core/session/viewer';
import { keyValue } from '@/native/keyValue';
import { lifecycle } from '@/native/lifecycle';
import type { AppState } from '@/native/lifecycle/types';
import { location } from '@/native/location';
import type { TakeFix } from '@/native/location/types';
import { settle } from '@/testing/answers';

import { useAudioCuesStore } from '../cues/store';
import { createLiveSession } from './liveSession';
import { defineLocationTask } from './locating';
import { findOngoingRun, openRun } from './ongoingRun';

let deliver: TakeFix;
const stopTask = jest.spyOn(location, 'stopTask');
/**
 * Changes only what current() answers; subscribers hear nothing of it.
 */
const enter = (state: AppState) => jest.spyOn(lifecycle, 'current').mockReturnValue(state);
const runTo = (latitude: number) =>
  deliver({ timestamp: Date.now(), coords: { latitude, longitude: 8, accuracy: 5, speed: 3 } });

beforeEach(async () => {
  jest.spyOn(location, 'hasPermission').mockResolvedValue(true);
  jest.spyOn(location, 'isBackgroundAvailable').mockResolvedValue(true);
  jest.spyOn(location, 'startTask').mockResolvedValue(undefined as never);
  jest.spyOn(location, 'watch').mockResolvedValue(() => {});
  jest.spyOn(location, 'defineTask').mockImplementation(((_: string, onFix: TakeFix) => {
    deliver = onFix;
  }) as never);
  stopTask.mockReset().mockResolvedValue(undefined as never);
  defineLocationTask();
  useAudioCuesStore.setState({ countdownS: 0 });
  enter('active');
  // A run kept by an earlier test would be found on opening and continued, and start does nothing
  // unless the phase is idle.
  for (const name of await keyValue.listNames('keptRun')) await keyValue.removeItem(name);
});

async function startRun() {
  const session = createLiveSession();
  const close = openRun(session);
  // Lets the permission answer and the search for an interrupted run come in before the start.
  await settle();
  await session.getState().start();
  expect(session.getState().phase).toBe('running');
  return { session, close };
}

it('goes on without the window that the phone has taken away, and is there for the next one', async () => {
  const { session, close } = await startRun();
  // Must come before close, which reads the state at that moment and would end the session if the
  // app were active.
  enter('background');
  close();
  expect(stopTask).not.toHaveBeenCalled();
  runTo(47.5);
  expect(session.getState().center).toEqual([47.5, 8]);
  // What the server refuses meanwhile must not end the run.
  expect([findOngoingRun(), isSessionHeld()]).toEqual([session, true]);

  enter('active');
  // The same session takes back its earlier end function instead of being opened a second time.
  const closeAgain = openRun(session);
  expect(findOngoingRun()).toBeUndefined();
  expect(session.getState().phase).toBe('running');
  // The app is active now, so this closing really ends the run.
  closeAgain();
  expect([stopTask.mock.calls.length, isSessionHeld()]).toEqual([1, false]);
});

it('ends with the account', async () => {
  const { session, close } = await startRun();
  enter('background');
  close();
  resetInMemoryAccountState();
  expect([findOngoingRun(), stopTask.mock.calls.length, isSessionHeld()]).toEqual([undefined, 1, false]);
  // False although the app still counts as in the background, because ending has stopped the
  // locating.
  expect(session.getState().goesOnWithoutScreen()).toBe(false);
});
