/*
 * Renders the coach screen against a fake server and checks what somebody sees after failed and
 * successful answers. Each test sets `server.answer`, renders, lets the requests settle, then
 * swaps the answer before the next press.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { useEffect } from 'react';

import { clearJsonCache } from '@/core/cache/jsonCache';
import { localToday } from '@/core/localDate';
import { server } from '@/native/http/fake';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { json, noAnswer, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { CoachScreen } from './CoachScreen';

/**
 * Jest lifts `jest.mock` above the imports and lets its factory use outer variables only if their
 * names begin with `mock`.
 */
const mockUseEffect = useEffect;
jest.mock('expo-router', () => ({
  useRouter: () => ({}),
  // Stands in for focus: the effect runs after mounting, and again when a new function is passed.
  useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]),
}));

const goal = { coachingEnabled: true, goalType: 'lose', rateKgPerWeek: -0.5, checkInIntervalDays: 7 };
const press = (name: string) =>
  act(async () => {
    fireEvent.click(screen.getByRole('button', { name }));
    await settle();
  });

beforeEach(async () => {
  startOver();
  await clearJsonCache();
});

test('only an answer says that somebody has no coach', async () => {
  server.answer = noAnswer;
  render(<CoachScreen />);
  await act(() => settle());
  expect(screen.queryByText('Set a goal, get coached')).toBeNull();
  server.answer = () => json({ goal: { ...goal, coachingEnabled: false } });
  await press('Try again');
  expect(screen.queryByText('Set a goal, get coached')).not.toBeNull();
});

test('a check-in locks the next one, unless it failed', async () => {
  server.answer = () => json({ goal });
  render(<CoachScreen />);
  await act(() => settle());
  // Set only after the first load, so the failure meets the check-in and not the figures.
  server.answer = () => json({}, 500);
  await press('Check in & update targets');
  expect(useDialogStore.getState().config).toMatchObject({ message: 'Check-in failed. Try again.' });

  server.answer = () => json({ goal: { ...goal, lastCheckIn: localToday() } });
  // Finding the button again proves that the failed attempt left it in place.
  await press('Check in & update targets');
  expect(screen.queryByRole('button', { name: 'Check in & update targets' })).toBeNull();
  expect(screen.queryByText('Checked in ✓ · next in 7d')).not.toBeNull();
});
