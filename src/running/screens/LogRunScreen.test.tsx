/*
 * Renders the manual logging screen with a faked router and server, and follows a run from typing
 * to the store. The tests cover what is sent, what happens when no answer comes or comes too late,
 * and how long typed values last. Router parameters, focus and the back call are shared variables,
 * so each test sets the ones it depends on before it renders.
 */
import { act, fireEvent, render, screen, waitFor, within } from '@testing-library/react';

import { addDaysIso, localToday } from '@/core/localDate';
import { useAuthStore } from '@/core/session/store';
import { sentRequests, server } from '@/native/http/fake';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { answerLater, json, noAnswer, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useRunningStore } from '../store';
import { LogRunScreen } from './LogRunScreen';

// Jest lifts this call above the imports, and lets the factory use outside variables only if their
// names begin with "mock". They are read inside functions, so they have their values by then and a
// test can change them between renders.
jest.mock('expo-router', () => ({
  router: { canGoBack: () => true, back: () => mockBack() },
  useLocalSearchParams: () => mockParams,
  useNavigation: () => ({ isFocused: () => mockIsFocused }),
}));
let mockParams = {};
let mockIsFocused = true;
const mockBack = jest.fn();

test('a session that was run ahead of its day counts for today, and the plan hears of it', async () => {
  startOver();
  const tomorrow = addDaysIso(localToday(), 1);
  // The planned day lies after today, so the form must fall back to today while distance and type
  // are kept.
  mockParams = { plannedKm: '6.5', plannedType: 'long', date: tomorrow };
  server.answer = ({ method }) => json(method === 'POST' ? { id: '1', date: localToday(), distanceM: 6500 } : null);
  render(<LogRunScreen />);
  fireEvent.change(screen.getByLabelText('TIME (E.G. 27:30)'), { target: { value: '40' } });
  await act(async () => {
    fireEvent.click(screen.getByRole('button', { name: 'Save run' }));
    await settle(50);
  });
  // The faked back call leaves the screen mounted, which shows that the button stays off after the
  // save has ended and can't send the run twice.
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
  // Without an answer the form stays open and the choice is left to the user, so nothing has gone
  // back yet.
  expect(useDialogStore.getState().config?.message).toBe('Could not save the run.');
  expect(mockBack).not.toHaveBeenCalled();
  await act(async () => {
    // The first button is "Save later"; the second just closes the dialog.
    useDialogStore.getState().config!.buttons[0]!.onPress!();
    await settle(50);
  });
  // "25" is read as minutes, hence 1500 seconds.
  expect(useRunningStore.getState().runs).toMatchObject([{ distance_m: 5000, duration_s: 1500, isWaiting: true }]);
  await waitFor(() => expect(mockBack).toHaveBeenCalledTimes(1));
});

test('who goes back while a run is being saved stays where they are then', async () => {
  startOver();
  mockBack.mockClear();
  mockParams = { plannedKm: '5' };
  const waiting = answerLater();
  render(<LogRunScreen />);
  fireEvent.change(screen.getByLabelText('TIME (E.G. 27:30)'), { target: { value: '25' } });
  await act(async () => {
    fireEvent.click(screen.getByRole('button', { name: 'Save run' }));
    await settle();
  });
  // Stands for somebody who has left before the answer arrives. Going back now would close
  // whatever page they are on instead.
  mockIsFocused = false;
  await act(async () => {
    waiting.find(({ method }) => method === 'POST')!.answer({ id: '1', date: localToday(), distanceM: 5000 });
    await settle();
  });
  // Put back because the variable is shared with the tests that follow.
  mockIsFocused = true;
  expect(useRunningStore.getState().runs).toHaveLength(1);
  expect(mockBack).not.toHaveBeenCalled();
});

test('what is typed stays when somebody goes back, and goes once it is saved', async () => {
  startOver();
  useAuthStore.setState({ hasChecked: true });
  mockParams = {};
  server.answer = ({ method }) => json(method === 'POST' ? { id: '1', date: localToday(), distanceM: 5000 } : null);
  const open = async () => {
    // Each page gets a container of its own, because the saved page is still mounted when the
    // third one opens and both have the same labels. Searching within one container keeps them
    // apart.
    const page = render(<LogRunScreen />, { container: document.body.appendChild(document.createElement('div')) });
    await act(() => settle(50));
    const field = (label: string) => within(page.container).getByLabelText<HTMLInputElement>(label);
    return { ...page, distance: field('DISTANCE (KM)'), time: field('TIME (E.G. 27:30)') };
  };
  const type = (field: HTMLInputElement, value: string) => fireEvent.change(field, { target: { value } });

  // The first page is unmounted before the second opens, so the "5" found there can't come from
  // component state.
  const first = await open();
  type(first.distance, '5');
  first.unmount();
  const later = await open();
  expect(later.distance.value).toBe('5');
  type(later.time, '25');
  await act(async () => {
    fireEvent.click(within(later.container).getByRole('button', { name: 'Save run' }));
    await settle(100);
  });
  // Until the screen has gone, it shows what was saved.
  expect(later.distance.value).toBe('5');
  // A page opened after the save starts empty, although the old one still shows its values.
  expect((await open()).distance.value).toBe('');
});
