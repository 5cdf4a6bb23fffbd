/*
 * Checks that a training begun in the evening keeps its date when the app starts again after
 * midnight: the stored training day has to reach the request for the session.
 */
import { renderHook, waitFor } from '@testing-library/react';

import { useAuthStore } from '@/core/session/store';
import { getActiveViewerScope } from '@/core/session/viewer';
import { sentRequests } from '@/native/http/fake';
import { keyValue } from '@/native/keyValue';
import { startOver } from '@/testing/startOver';

import { trainingDate } from '../logging/trainingDay';
import { createPlayer } from './state';
import { useSession } from './useSession';

afterEach(() => jest.useRealTimers());

it('goes on with the training of the evening, also where the app was closed after midnight', async () => {
  startOver();
  // It is 0:15 on 2 January, as months count from 0. The clock still moves on, which `waitFor`
  // needs.
  jest.useFakeTimers({ now: new Date(2027, 0, 2, 0, 15), advanceTimers: true });
  // 1,800,000 ms are 30 minutes, so the last change was at 23:45 on 1 January.
  const evening = { date: '2027-01-01', workoutIds: ['12'], changedAt: Date.now() - 1_800_000 };
  await keyValue.setItem(`workouts.trainingDay.${getActiveViewerScope()}`, JSON.stringify(evening));
  useAuthStore.setState({ isLoggedIn: true });
  const player = createPlayer('12');
  // Without a title the workout counts as unknown, and the hook asks for no session.
  player.getState().set({ workoutTitle: 'Legs' });
  renderHook(() => useSession(player));
  const sent = () => sentRequests.map(({ body }) => JSON.parse(String(body)));
  await waitFor(() => expect(sent()).toEqual([{ workoutId: '12', date: '2027-01-01' }]));
  expect(trainingDate()).toBe('2027-01-01');
});
