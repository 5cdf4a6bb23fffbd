import { act, fireEvent, render, screen } from '@testing-library/react';

import { addDaysIso, localToday } from '@/core/localDate';
import { sentRequests, server } from '@/native/http/fake';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { json, noAnswer, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useRunningStore } from '../store';
import { LogRunScreen } from './LogRunScreen';

jest.mock('expo-router', () => ({
  router: { canGoBack: () => true, back: () => mockBack() },
  useLocalSearchParams: () => mockParams,
}));
let mockParams = {};
const mockBack = jest.fn();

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

test('a run that nobody answers for can wait for a connection', async () => {
  startOver();
  mockBack.mockClear();
  jest.spyOn(console, 'error').mockImplementation();
  mockParams = { plannedKm: '5' };
  server.answer = noAnswer;
  render(<LogRunScreen />);
  fireEvent.change(screen.getByLabelText('TIME (E.G. 27:30)'), { target: { value: '25' } });
  await act(async () => {
    fireEvent.click(screen.getByRole('button', { name: 'Save run' }));
    await settle(50);
  });
  expect(useDialogStore.getState().config?.message).toBe('Could not save the run.');
  expect(mockBack).not.toHaveBeenCalled();
  await act(async () => {
    useDialogStore.getState().config!.buttons[0]!.onPress!();
    await settle(50);
  });
  expect(useRunningStore.getState().runs).toMatchObject([{ distance_m: 5000, duration_s: 1500, isWaiting: true }]);
  expect(mockBack).toHaveBeenCalledTimes(1);
});
