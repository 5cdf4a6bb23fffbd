/*
 * Renders the planned session screen over a faked date and server, and moves the date past
 * midnight while the screen stays mounted. The plan is fetched in the evening, and the page then
 * becomes visible again in the morning.
 */
import { act, render, screen } from '@testing-library/react';
import { useEffect as mockUseEffect } from 'react';

import { server } from '@/native/http/fake';
import { json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useRunningStore } from '../store';
import { PlannedSessionScreen } from './PlannedSessionScreen';

jest.mock('expo-router', () => ({
  router: {},
  // A plain effect that depends on the callback stands in for focus, so a new callback runs it
  // again.
  useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]),
  useLocalSearchParams: () => ({ day: '2026-05-05' }),
  useRouter: () => ({}),
}));

test("tomorrow's session, looked at in the evening, can be started in the morning", async () => {
  // Months count from 0, so this is 4 May, 22:00.
  jest.useFakeTimers({ now: new Date(2026, 4, 4, 22), doNotFake: ['setTimeout', 'setImmediate', 'nextTick'] });
  startOver();
  server.answer = () =>
    json({ goal: {}, week: { weekStart: '2026-05-04', schedule: [{ day: '2026-05-05', runType: 'tempo' }] } });
  await useRunningStore.getState().fetchPlan();
  render(<PlannedSessionScreen />);
  screen.getByText('Upcoming');

  jest.setSystemTime(new Date(2026, 4, 5, 6));
  await act(async () => {
    document.dispatchEvent(new Event('visibilitychange'));
    await settle();
  });
  screen.getByText('Today');
  screen.getByRole('button', { name: 'Start guided GPS run' });
  jest.useRealTimers();
});
