import { act, fireEvent, render, screen } from '@testing-library/react';
import { createRef, useState } from 'react';
import type { TextInput } from 'react-native';

import { Field } from './Field';

test('a password is found by its label, hidden, and shown while the eye is open', () => {
  function Form() {
    const [password, setPassword] = useState('');
    return <Field label="Password" secret value={password} onChangeText={setPassword} />;
  }
  render(<Form />);
  const input = screen.getByLabelText<HTMLInputElement>('Password');
  fireEvent.change(input, { target: { value: 'trail' } });
  expect([input.value, input.type]).toEqual(['trail', 'password']);

  fireEvent.click(screen.getByRole('button', { name: 'Show password' }));
  expect([input.value, input.type]).toEqual(['trail', 'text']);

  fireEvent.click(screen.getByRole('button', { name: 'Hide password' }));
  expect(input.type).toBe('password');
});

test('the form that holds a field can move the focus to it and hear of it', () => {
  const field = createRef<TextInput>();
  const onFocus = jest.fn();
  render(<Field ref={field} label="Email" value="" onChangeText={() => {}} onFocus={onFocus} />);
  act(() => field.current?.focus());
  expect(document.activeElement).toBe(screen.getByLabelText('Email'));
  expect(onFocus).toHaveBeenCalledTimes(1);
});
