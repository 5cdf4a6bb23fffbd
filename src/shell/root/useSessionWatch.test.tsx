/*
 * Runs the session watch in a component that draws nothing, on fake timers and with navigation
 * mocked. The tests cause auth failures, hold the session, change the auth store or let time pass,
 * and then check whether the watch led away through `startOver` or `router.replace`. The store's
 * `forceLogout` and `validateSession` are mocks that work on its `isLoggedIn`, the field the watch
 * reads again after each wait.
 */
import { act, render } from '@testing-library/react';
import { router } from 'expo-router';

import { emitAuthFailure, rememberRefusedSession } from '@/core/session/authFailure';
import { holdSession } from '@/core/session/hold';
import { useAuthStore } from '@/core/session/store';

import { startOver } from '../navigation';
import { useSessionWatch } from './useSessionWatch';

/**
 * Jest lifts `jest.mock` above the imports and lets its factory use outer variables only if their
 * names begin with "mock". The path is read at each call, so a new value counts from the next
 * render.
 */
let mockPath = '/';
jest.mock('expo-router', () => ({ router: { replace: jest.fn() }, usePathname: () => mockPath }));
jest.mock('../navigation', () => ({ SIGN_IN_PATH: '/auth/login', startOver: jest.fn() }));

const forceLogout = jest.fn(async () => useAuthStore.setState({ isLoggedIn: false }));
const validateSession = jest.fn(async () => useAuthStore.getState().isLoggedIn);

function Watch() {
  useSessionWatch();
  return null;
}
/**
 * The async variant also lets promises settle, so `later(0)` is enough to run what is already due.
 */
const later = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

beforeEach(() => {
  jest.useFakeTimers();
  // Clears the calls but keeps the implementations, so that the counts start from zero in each
  // test.
  jest.clearAllMocks();
  mockPath = '/home';
  useAuthStore.setState({ isLoading: false, isLoggedIn: true, forceLogout, validateSession });
});
afterEach(() => jest.useRealTimers());

test('an auth failure ends the session once, and leads to the sign-in page when it has ended', async () => {
  // Keeps the logout unfinished until the test calls `finish`, to show that `startOver` waits for
  // it.
  let finish = () => {};
  forceLogout.mockImplementationOnce(() =>
    new Promise<void>((resolve) => (finish = resolve)).then(() => useAuthStore.setState({ isLoggedIn: false })),
  );
  render(<Watch />);
  emitAuthFailure('refresh_failed');
  await later(0);
  expect(startOver).not.toHaveBeenCalled();
  await act(async () => finish());
  // Requests that were still on their way fail after the end.
  emitAuthFailure('unauthorized');
  await later(0);
  expect(forceLogout).toHaveBeenCalledTimes(1);
  expect(jest.mocked(startOver).mock.calls).toEqual([['/auth/login']]);
});

test('a session that is refused during a run ends after it', async () => {
  render(<Watch />);
  const letGo = holdSession();
  emitAuthFailure('refresh_failed');
  emitAuthFailure('unauthorized');
  // Two validation periods pass, and `validate` returns early in both because the session is held.
  // The two failures wait as one: `isWaiting` turns the second away.
  await later(600_000);
  expect(validateSession).not.toHaveBeenCalled();
  expect(forceLogout).not.toHaveBeenCalled();

  letGo();
  await later(0);
  expect(forceLogout).toHaveBeenCalledTimes(1);
  expect(startOver).toHaveBeenCalledWith('/auth/login');
});

test('a refusal that the app was closed upon leads to the sign-in page at the next start, once', async () => {
  useAuthStore.setState({ hasChecked: false, isLoggedIn: false });
  await rememberRefusedSession();
  const { rerender, unmount } = render(<Watch />);
  await later(0);
  expect(startOver).not.toHaveBeenCalled();
  act(() => useAuthStore.setState({ hasChecked: true }));
  await later(0);
  expect(startOver).toHaveBeenCalledWith('/auth/login');

  // Arriving at the sign-in page forgets the refusal, so the second mount finds none and
  // `startOver` stays at one call.
  mockPath = '/auth/login';
  rerender(<Watch />);
  await later(0);
  unmount();
  render(<Watch />);
  await later(0);
  expect(startOver).toHaveBeenCalledTimes(1);
});

test('the session is checked every five minutes, and left when it has ended', async () => {
  render(<Watch />);
  await later(300_000);
  expect(validateSession).toHaveBeenCalledTimes(1);
  expect(startOver).not.toHaveBeenCalled();

  // The watch leaves only if the answer is false and the store says signed out as well, so the
  // mock does both.
  validateSession.mockImplementationOnce(async () => {
    useAuthStore.setState({ isLoggedIn: false });
    return false;
  });
  await later(300_000);
  expect(startOver).toHaveBeenCalledWith('/auth/login');
  await later(300_000);
  // The third period adds no call, since `validate` stops at once when nobody is logged in.
  expect(validateSession).toHaveBeenCalledTimes(2);
});

test('nobody is sent away from a protected path before it is known that they are signed out', async () => {
  mockPath = '/messages/42';
  useAuthStore.setState({ isLoading: true, isLoggedIn: false });
  render(<Watch />);
  await later(1_000);
  expect(router.replace).not.toHaveBeenCalled();

  // The device's storage is silent.
  act(() => useAuthStore.setState({ isLoading: false, isSought: true }));
  await later(10_000);
  expect(router.replace).not.toHaveBeenCalled();

  // Now `isLoading`, `isLoggedIn` and `isSought` are all false, which is what `isNobody` asks for.
  act(() => useAuthStore.setState({ isSought: false }));
  await later(0);
  expect(router.replace).toHaveBeenCalledWith('/auth/login');
});

test('who signs out on a protected path is led where the sign-out leads', async () => {
  mockPath = '/notes';
  const { rerender } = render(<Watch />);
  act(() => useAuthStore.setState({ isLoggedIn: false }));
  // The redirect is already set on a timer without delay. Leaving the protected path before time
  // moves on clears it.
  mockPath = '/workouts/live_feed';
  rerender(<Watch />);
  await later(1_000);
  expect(router.replace).not.toHaveBeenCalled();
});
