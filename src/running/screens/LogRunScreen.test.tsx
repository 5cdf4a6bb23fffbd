import { act, fireEvent, render, screen } from '@testing-library/react';

import { addDaysIso, localToday } from '@/core/localDate';
import { sentRequests, server } from '@/native/http/fake';
import { json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { LogRunScreen } from './LogRunScreen';

jest.mock('expo-router', () => ({
  router: { canGoBack: () => true, back: () => {} },
  useLocalSearchParams: () => mockParams,
}));
let mockParams = {};

test('a session that was run ahead of its day counts for today, and the plan hears of it', async () => {
  startOver();
  const tomorrow = addDaysIso(localToday(), 1);
  mockParams = { plannedKm: '6.5', plannedType: 'long', date: tomorrow };
  server.answer = ({ method }) => json(method === 'POST' ? { id: '1', date: localToday(), distanceM: 6500 } : null);
  render(<LogRunScreen />);
  fireEvent.change(screen.getByLabelText('TIME (E.G. 27:30)'), { target: { value: '40' } });
  await act(async () => {
    fireEvent.click(screen.getByRole('button', { name: 'Save run' }));
    await settle(50);
  });
  expect(screen.getByRole('button', { name: 'Saving…' })).toHaveProperty('disabled', true);
  const saved = sentRequests.find(({ method }) => method === 'POST');
  expect(JSON.parse(String(saved?.body))).toMatchObject({ date: localToday(), run_type: 'long', distance_m: 6500 });
  expect(sentRequests.some(({ url }) => url.includes('/running/plan/'))).toBe(true);
});
