/*
 * Tests the password editor through a small parent that holds both texts, since the editor keeps
 * neither itself. The tests type or ask for a password, wait for the verdict on the screen and
 * compare it with the validity that was reported to the parent.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';

import { startOver } from '@/testing/startOver';

import { RecoveryPasswordEditor } from './RecoveryPasswordEditor';

/**
 * Stands outside the form so that its identity stays the same over renders and the tests can read
 * its calls.
 */
const onValidityChange = jest.fn();

function Form() {
  const [password, setPassword] = useState('');
  const [confirmation, setConfirmation] = useState('');
  return (
    <RecoveryPasswordEditor
      password={password}
      confirmation={confirmation}
      onPasswordChange={setPassword}
      onConfirmationChange={setConfirmation}
      onValidityChange={onValidityChange}
    />
  );
}

const field = (name: string) => screen.getByLabelText<HTMLInputElement>(name);
const type = (text: string) => fireEvent.change(field('New recovery password'), { target: { value: text } });

// The mock is cleared before rendering, so a call made while mounting still counts in the test.
beforeEach(() => {
  startOver();
  onValidityChange.mockClear();
  render(<Form />);
});

test('a password is valid only once exactly it was found strong', async () => {
  type('finch quarry tumble oboe');
  expect(screen.getByText('Checking strength…')).toBeTruthy();
  // Looks at all calls so far: a check of the last one alone would miss a true that came too early
  // and was taken back.
  expect(onValidityChange).not.toHaveBeenCalledWith(true);
  await screen.findByText('Strong', undefined, { timeout: 5000 });
  expect(onValidityChange).toHaveBeenLastCalledWith(true);

  type('finch');
  // Asserted without waiting, so the old verdict has to fall with the edit itself. The five
  // letters of 'finch' then fail the minimum of eight, which the feedback names.
  expect(onValidityChange).toHaveBeenLastCalledWith(false);
  await screen.findByText('Too weak');
  expect(screen.getByText('Use at least 8 characters for your recovery password.')).toBeTruthy();
  expect(onValidityChange).toHaveBeenLastCalledWith(false);
});

test('a suggestion fills both fields, legibly, and is checked like any other password', async () => {
  await act(async () => fireEvent.click(screen.getByRole('button', { name: 'Suggest a strong password' })));
  await screen.findByText('Strong', undefined, { timeout: 5000 });
  // The elements are fetched once and read again after later events, as React changes the same
  // inputs in place.
  const [password, confirmation] = [field('New recovery password'), field('Confirm new recovery password')];
  expect(password.value.length).toBeGreaterThan(15);
  expect([confirmation.value, password.type, confirmation.type]).toEqual([password.value, 'text', 'text']);

  fireEvent.click(screen.getByRole('button', { name: 'Hide password' }));
  expect([password.type, confirmation.type]).toEqual(['password', 'password']);
  fireEvent.change(confirmation, { target: { value: 'another' } });
  expect(screen.getByText('Passwords do not match.')).toBeTruthy();
});
