/*
 * Renders the drawer's menu with a mocked router and path, and checks which rows appear, which one
 * is marked as current, and how logging out passes through the dialog store before the session
 * ends.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { useAuthStore } from '@/core/session/store';

import { useDialogStore } from '../dialog/appAlert';
import { startOver } from '../navigation';
import { CustomDrawerContent } from './CustomDrawerContent';

/**
 * Jest lifts the mock factories above the imports and lets them use outer variables whose names
 * begin with mock. The path is read on each call, so a test can change it before drawing.
 */
const mockRouter = { push: jest.fn() };
let mockPath = '/workouts';
jest.mock('expo-router', () => ({ useRouter: () => mockRouter, usePathname: () => mockPath }));
jest.mock('../navigation', () => ({ startOver: jest.fn() }));

const closeDrawer = jest.fn();
const draw = () => render(<CustomDrawerContent navigation={{ closeDrawer } as never} />);
const labels = () => screen.getAllByRole('button').map((button) => button.getAttribute('aria-label'));
const current = () => document.querySelector('[aria-current]')?.getAttribute('aria-label');

beforeEach(() => jest.clearAllMocks());

test.each([
  [false, 'Workouts, Exercise Picker, Login, Create account, Storage & Cache'],
  [true, 'Workouts, Exercise Picker, Notes, Add Exercise, Logout, Storage & Cache, Feedback'],
])('signed in %s: %s', (isLoggedIn, expected) => {
  useAuthStore.setState({ isLoggedIn });
  draw();
  expect(labels().join(', ')).toBe(expected);
});

test('shows where one is', () => {
  mockPath = '/workouts/new';
  draw();
  // Workouts comes earlier in the list and its path is a prefix of this one, so matching by prefix
  // would give Workouts here.
  expect(current()).toBe('Exercise Picker');
});

test('logging out asks first, as begun texts go with it, and leads to the feed', async () => {
  const logout = jest.fn(async () => useAuthStore.setState({ isLoggedIn: false }));
  useAuthStore.setState({ isLoggedIn: true, logout });
  draw();
  fireEvent.click(screen.getByRole('button', { name: 'Logout' }));
  expect(closeDrawer).toHaveBeenCalledTimes(1);
  expect(logout).not.toHaveBeenCalled();
  // The dialog isn't rendered, so its second button is pressed through the store.
  await act(async () => useDialogStore.getState().config!.buttons[1]!.onPress!());
  expect(logout).toHaveBeenCalledWith({ removeMessagingDevice: false });
  expect(startOver).toHaveBeenCalledWith('/workouts/live_feed');
});
