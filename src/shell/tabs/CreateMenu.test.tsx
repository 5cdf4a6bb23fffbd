/*
 * Presses choices in the Create menu and checks what follows: the sheet closes first, then a
 * screen is pushed or a registered action runs. The router is a mock, and the clock moves only
 * when told to.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { router } from 'expo-router';

import { useAuthStore } from '@/core/session/store';

import { createActions } from '../registry';
import { CreateMenu } from './CreateMenu';

// The menu puts `/(tabs)` before this path, hence `/(tabs)/home` in the last test.
jest.mock('expo-router', () => ({ router: { push: jest.fn() }, usePathname: () => '/home' }));

const onClose = jest.fn();
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));

beforeEach(() => {
  // The clock starts at 1000, and the menu reads it at the press, before its 80 ms wait: so `t` is
  // '1000', not '1080'.
  jest.useFakeTimers({ now: 1_000 });
  jest.clearAllMocks();
  useAuthStore.setState({ isLoggedIn: true });
  render(<CreateMenu onClose={onClose} />);
});
afterEach(() => jest.useRealTimers());

test('a choice closes the sheet, then opens its screen, however soon it is made', () => {
  press('Strength Workout');
  expect(onClose).toHaveBeenCalledTimes(1);
  expect(router.push).not.toHaveBeenCalled();
  act(() => jest.advanceTimersByTime(80));
  expect(jest.mocked(router.push).mock.calls).toEqual([
    [{ pathname: '/workouts', params: { initialTab: 'workouts', t: '1000' } }],
  ]);
});

test('a video can be recorded once something records it', () => {
  expect(screen.queryByRole('button', { name: 'Record Video' })).toBeNull();
  const run = jest.fn();
  // The menu is already mounted, so it must notice an action that joins late. This one has no path
  // and runs at once, without the wait.
  act(() => createActions.add({ key: 'record', run }));
  press('Record Video');
  expect(run.mock.calls).toEqual([['/(tabs)/home']]);
  expect(onClose).toHaveBeenCalledTimes(1);
});
