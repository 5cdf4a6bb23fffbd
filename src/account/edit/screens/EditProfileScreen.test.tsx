/*
 * Drives the whole edit screen against a fake server and a fake router: first a save whose answer
 * is held back while somebody types on or goes elsewhere, then the way out for different origins.
 * The router's replace, navigate and push all end in mockNavigate, so its calls tell where the
 * screen led.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { useEffect as mockUseEffect } from 'react';

import { server } from '@/native/http/fake';
import { answerLater, json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { EditProfileScreen } from './EditProfileScreen';

/**
 * Jest lifts jest.mock above the imports and lets its factory use such outer variables only if
 * their names begin with "mock". They are read at call time, so a test can change them.
 */
let mockIsFocused = true;
let mockFrom: string | undefined;
const mockNavigate = jest.fn();
jest.mock('expo-router', () => ({
  // The effect runs on mounting, as if the screen had just gained focus.
  useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]),
  useNavigation: () => ({ isFocused: () => mockIsFocused }),
  useLocalSearchParams: () => ({ from: mockFrom }),
  router: {
    canDismiss: () => false,
    canGoBack: () => false,
    replace: (path: string) => mockNavigate(path),
    navigate: ({ pathname }: { pathname: string }) => mockNavigate(pathname),
    push: (path: string) => mockNavigate(path),
  },
}));

const field = (label: string) => screen.getByLabelText<HTMLInputElement>(label);

test.each([
  ['leads on', true, 1],
  ['leaves people where they have gone meanwhile', false, 0],
])('a slow save %s, and keeps what was typed since', async (_, isFocused, times) => {
  startOver();
  mockNavigate.mockReset();
  mockIsFocused = true;
  server.answer = () => json({ username: 'ana' });
  render(<EditProfileScreen />);
  await act(settle);
  fireEvent.change(field('First name'), { target: { value: 'Ana' } });
  const waiting = answerLater();
  await act(async () => {
    fireEvent.click(screen.getByRole('button', { name: 'Save changes' }));
    await settle();
  });
  // Typed while the save is under way, so it is not part of what was sent and has to outlast the
  // answer.
  fireEvent.change(field('Last name'), { target: { value: 'Ruiz' } });
  mockIsFocused = isFocused;
  await act(async () => {
    waiting[0]!.answer({ username: 'ana', firstName: 'Ana' });
    await settle();
  });
  expect(mockNavigate).toHaveBeenCalledTimes(times);
  expect([field('First name').value, field('Last name').value]).toEqual(['Ana', 'Ruiz']);
});

test.each([
  [undefined, ['/(tabs)/profile/fitness']],
  ['goals', ['/(tabs)/nutrition/goals']],
  ['coach', ['/(tabs)/nutrition', '/nutrition/coach-setup']],
])('whoever comes from %s is led back there', async (from, paths) => {
  startOver();
  mockNavigate.mockReset();
  mockFrom = from;
  server.answer = () => json({ username: 'ana' });
  render(<EditProfileScreen />);
  await act(settle);
  fireEvent.click(screen.getByRole('button', { name: 'Back' }));
  await act(settle);
  // The coach case pushes its second path from a timeout, hence the settling before.
  expect(mockNavigate.mock.calls.flat()).toEqual(paths);
});
