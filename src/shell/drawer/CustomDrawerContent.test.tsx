import { act, fireEvent, render, screen } from '@testing-library/react';

import { useAuthStore } from '@/core/session/store';

import { startOver } from '../navigation';
import { CustomDrawerContent } from './CustomDrawerContent';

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
  expect(current()).toBe('Exercise Picker');
});

test('logging out closes the drawer and leads to the feed; a failed one leaves everything as it was', async () => {
  const logout = jest.fn(async () => useAuthStore.setState({ isLoggedIn: false }));
  useAuthStore.setState({ isLoggedIn: true, logout });
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  draw();
  const press = () => act(async () => void fireEvent.click(screen.getByRole('button', { name: 'Logout' })));

  logout.mockRejectedValueOnce(new Error('no key store'));
  await press();
  expect(startOver).not.toHaveBeenCalled();

  await press();
  expect(closeDrawer).toHaveBeenCalledTimes(2);
  expect(startOver).toHaveBeenCalledWith('/workouts/live_feed', { t: expect.stringMatching(/^\d+$/) });
});
