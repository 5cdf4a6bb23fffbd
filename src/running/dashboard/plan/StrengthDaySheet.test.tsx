/*
 * Checks what happens when a strength workout can't be added at first and the user tries again.
 * The real sheet and store run against a fake server; just the router and the focus of the screen
 * are mocked. The first try gets no answer and has to leave the sheet open, the second has to
 * close it and lead to the workouts, without making the workout twice.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { sentRequests, server } from '@/native/http/fake';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { json, noAnswer, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { StrengthDaySheet } from './StrengthDaySheet';

const mockNavigate = jest.fn();
// Jest lifts this call above the imports and lets the factory refer to outer variables whose names
// start with "mock". The arrow function around mockNavigate puts off reading it until a navigation
// happens, when it has been assigned.
jest.mock('expo-router', () => ({
  router: { canDismiss: () => false, navigate: (to: object) => mockNavigate(to) },
  useNavigation: () => ({ isFocused: () => true }),
}));

const arrived = { id: 5, title: 'Core', exerciseCount: 0, createdAt: new Date().toISOString() };

// The last column is the number of POSTs over both tries: 2 if the list of workouts is empty and
// the request is repeated, 1 if the workout is found there.
test.each([
  ['adds the same one', [], 2],
  ['finds the one that has arrived', [arrived], 1],
])('a workout that could not be added keeps the sheet, and the next try %s', async (_, workouts, tries) => {
  startOver();
  mockNavigate.mockClear();
  const onClose = jest.fn();
  const strength = { day: '2027-01-05', title: 'Core', focus: '', durationMin: 25, exercises: [] };
  render(<StrengthDaySheet strength={strength} onClose={onClose} />);
  const add = () =>
    act(async () => {
      fireEvent.click(screen.getByRole('button', { name: 'Add to my Workouts' }));
      await settle();
    });
  server.answer = noAnswer;
  await add();
  expect(useDialogStore.getState().config).toMatchObject({ title: 'Error', message: 'Could not add the workout.' });
  expect(onClose).not.toHaveBeenCalled();
  expect(mockNavigate).not.toHaveBeenCalled();

  // The GET is the look at the existing workouts, which decides whether a second POST is needed.
  server.answer = ({ method }) => json(method === 'GET' ? workouts : {});
  await add();
  expect(onClose).toHaveBeenCalledTimes(1);
  expect(mockNavigate).toHaveBeenCalledWith(expect.objectContaining({ pathname: '/workouts' }));
  const posts = sentRequests.filter(({ method }) => method === 'POST');
  expect(posts).toHaveLength(tries);
  // One distinct key over all the POSTs means that a repeated request can be recognised as the
  // same one.
  expect(new Set(posts.map(({ headers }) => headers?.['Idempotency-Key'])).size).toBe(1);
});
