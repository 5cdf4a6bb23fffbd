import { act, fireEvent, render, screen } from '@testing-library/react';

import { sentRequests, server } from '@/native/http/fake';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { json, noAnswer, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { StrengthDaySheet } from './StrengthDaySheet';

const mockNavigate = jest.fn();
jest.mock('expo-router', () => ({ router: { canDismiss: () => false, navigate: (to: object) => mockNavigate(to) } }));

test('a workout that could not be added keeps the sheet, and the next try adds the same one', async () => {
  startOver();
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

  server.answer = () => json({});
  await add();
  expect(onClose).toHaveBeenCalledTimes(1);
  expect(mockNavigate).toHaveBeenCalledWith(expect.objectContaining({ pathname: '/workouts' }));
  const [first, second] = sentRequests.map(({ headers }) => headers?.['Idempotency-Key']);
  expect(second).toBe(first);
});
