/*
 * Drives the whole form through its labels and buttons, with mocks in place of what saves and
 * closes. One test books a new session with a first try that fails, the other changes a booked
 * one.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { useDialogStore } from '@/shell/dialog/appAlert';

import { sessionFrom } from '../../sessionRecords';
import { SessionForm } from './SessionForm';

const ana = { id: 3, username: 'ana', firstName: 'Ana', lastName: '', avatarUrl: null };
const on = { onClose: jest.fn(), onCreate: jest.fn(), onUpdate: jest.fn() };

const type = (label: string, value: string) => fireEvent.change(screen.getByLabelText(label), { target: { value } });
// By its text: to find a button by its role, jsdom works out the style of every element of the form.
const press = (name: string) => act(async () => void fireEvent.click(screen.getByText(name)));

// A reset also removes prepared answers, so a mock then returns undefined, which the form awaits
// as success.
beforeEach(() => jest.resetAllMocks());

test('a booking that fails leaves all as it was typed, and the next try closes the form', async () => {
  // Only the first call rejects; the second falls back to undefined and goes through.
  on.onCreate.mockRejectedValueOnce(new Error('lost'));
  render(<SessionForm {...on} clients={[ana]} />);
  await press('ana');
  type('DATE', '2030-05-06');
  type('TIME', '9PM');
  await press('Weekly');
  await press('12');
  await press('Book Session');
  expect(useDialogStore.getState().config).toMatchObject({ title: 'Error' });
  expect(on.onClose).not.toHaveBeenCalled();

  // Nothing is typed again, so the values below show that the fields outlived the failure. “9PM”
  // has become 21:00:00.
  await press('Book Session');
  expect(on.onCreate).toHaveBeenLastCalledWith(
    expect.objectContaining({ client: 3, scheduledAt: '2030-05-06T21:00:00', recurrence: 'weekly', occurrences: 12 }),
  );
  expect(on.onClose).toHaveBeenCalledTimes(1);
});

test('only what was changed is queued, and never a day that does not exist', async () => {
  const session = sessionFrom({ id: 5, client: 3, scheduledAt: '2030-05-06T18:30:00', durationMinutes: 60 });
  render(<SessionForm {...on} clients={undefined} session={session} />);
  // Month 13 has the right number of digits and passes the pattern; it is refused when date and
  // time are put together.
  type('DATE', '2030-13-06');
  await press('Save Changes');
  expect(on.onUpdate).not.toHaveBeenCalled();

  type('DATE', '2030-12-06');
  await press('Save Changes');
  // Time and duration were left alone, so `scheduledAt` is the only change, with 18:30 still in
  // it.
  expect(on.onUpdate).toHaveBeenCalledWith('5', { scheduledAt: '2030-12-06T18:30:00' });
});
