import { act, fireEvent, render, screen } from '@testing-library/react';

import { server } from '@/native/http/fake';
import { answerLater, json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { EditProfileScreen } from './EditProfileScreen';

let mockIsFocused = true;
const mockNavigate = jest.fn();
jest.mock('expo-router', () => ({
  useNavigation: () => ({ isFocused: () => mockIsFocused }),
  router: { canDismiss: () => false, navigate: () => mockNavigate() },
}));

const field = (label: string) => screen.getByLabelText<HTMLInputElement>(label);

test.each([
  ['leads on', true, 1],
  ['leaves people where they have gone meanwhile', false, 0],
])('a slow save %s, and keeps what was typed since', async (_, isFocused, times) => {
  startOver();
  mockNavigate.mockReset();
  mockIsFocused = true;
  server.answer = () => json({ username: 'ana' });
  render(<EditProfileScreen />);
  await act(settle);
  fireEvent.change(field('First name'), { target: { value: 'Ana' } });
  const waiting = answerLater();
  await act(async () => {
    fireEvent.click(screen.getByRole('button', { name: 'Save changes' }));
    await settle();
  });
  fireEvent.change(field('Last name'), { target: { value: 'Ruiz' } });
  mockIsFocused = isFocused;
  await act(async () => {
    waiting[0]!.answer({ username: 'ana', firstName: 'Ana' });
    await settle();
  });
  expect(mockNavigate).toHaveBeenCalledTimes(times);
  expect([field('First name').value, field('Last name').value]).toEqual(['Ana', 'Ruiz']);
});
