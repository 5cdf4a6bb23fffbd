/*
 * Drives the login screen through its fields, button and Enter key, and checks when it signs in
 * and where it leads afterwards. The session store is real, but its `login` is replaced by one
 * that stays pending until the test calls `end`, which makes the time in between testable.
 * Navigation is mocked, and its calls show the destination.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { useEffect as mockUseEffect } from 'react';

import { ApiRequestError } from '@/core/api/client';
import { useProfileStore } from '@/core/profile/store';
import { useAuthStore } from '@/core/session/store';
import { startOver } from '@/shell/navigation';

import { LoginScreen } from './LoginScreen';

jest.mock('@/shell/navigation', () => ({ startOver: jest.fn() }));
// There is no navigator here, so focus counts as being mounted. Jest lifts this call above the
// imports and lets its factory use outside variables if their names begin with `mock`, hence the
// import's alias.
jest.mock('expo-router', () => ({ useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]) }));

const type = (label: string, text: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value: text } });
const button = () => screen.getByRole('button', { name: 'Log in' });
/**
 * `t` differs from run to run, so any string of digits will do.
 */
const feed = ['/workouts/live_feed', { t: expect.stringMatching(/^\d+$/) }];

/** A `login` whose end the test decides. */
function prepareLogin() {
  // Mimics the session store: loading from the call on, then signed in or not. `end` is assigned
  // in here, so it can't be called before the screen has called `login`.
  const login = jest.fn(() => {
    useAuthStore.setState({ isLoading: true });
    return new Promise<void>((resolve, reject) => {
      end = async (failure) => {
        await act(async () => {
          // The state changes before the promise settles, so the screen may learn of a success
          // from the store first and must still leave once.
          useAuthStore.setState({ isLoading: false, isLoggedIn: !failure });
          if (failure) reject(failure);
          else resolve();
        });
      };
    });
  });
  // Starts from the initial state, which also undoes what an earlier test replaced, such as
  // `takeUnansweredSignUp`.
  useAuthStore.setState({ ...useAuthStore.getInitialState(), isLoading: false, login });
  return login;
}
let end: (failure?: Error) => Promise<void>;

beforeEach(() => jest.mocked(startOver).mockClear());

it('signs in once with what was typed, keeps it after a failure, and leaves after a success', async () => {
  const login = prepareLogin();
  render(<LoginScreen />);
  fireEvent.click(button());
  type('Email or username', 'Ana');
  fireEvent.keyDown(screen.getByLabelText('Email or username'), { key: 'Enter' });
  expect(document.activeElement).toBe(screen.getByLabelText('Password'));
  fireEvent.keyDown(screen.getByLabelText('Password'), { key: 'Enter' });
  // Neither the button with both fields empty nor Enter without a password may send anything.
  expect(login).not.toHaveBeenCalled();

  type('Password', ' secret');
  // Both presses fall into one `act`, and still a single login may go out.
  act(() => {
    button().click();
    button().click();
  });
  // The space before the password is part of it and must not be trimmed.
  expect(login.mock.calls).toEqual([['Ana', ' secret']]);
  await end(new ApiRequestError('failed', { status: 401, data: null }));
  screen.getByText('Incorrect email or password. Please try again.');
  expect(startOver).not.toHaveBeenCalled();

  // Nothing is typed again: a second call shows that the fields kept their text.
  fireEvent.keyDown(screen.getByLabelText('Password'), { key: 'Enter' });
  expect(login).toHaveBeenCalledTimes(2);
  expect(screen.queryByText('Incorrect email or password. Please try again.')).toBeNull();
  await end();
  expect(jest.mocked(startOver).mock.calls).toEqual([feed]);
});

it('asks the questions of somebody whose sign-up was never answered', async () => {
  prepareLogin();
  const loadMe = async () => useProfileStore.setState({ username: 'rosa' });
  useProfileStore.setState({ loadMe });
  // The name matches the username that `loadMe` brings, so the unanswered sign-up is this viewer's
  // own.
  useAuthStore.setState({ isLoggedIn: true, takeUnansweredSignUp: () => 'rosa' });
  // Awaited, because the screen can decide only after promises such as that of `loadMe` have
  // settled.
  await act(async () => void render(<LoginScreen />));
  expect(jest.mocked(startOver).mock.calls).toEqual([['/auth/onboarding']]);
});

it('sends on who turns out to be signed in already', () => {
  prepareLogin();
  // Whether somebody is signed in is still open, so the screen has to wait for the store before it
  // leads anywhere.
  useAuthStore.setState({ isLoading: true });
  render(<LoginScreen />);
  expect(startOver).not.toHaveBeenCalled();
  act(() => useAuthStore.setState({ isLoading: false, isLoggedIn: true }));
  expect(jest.mocked(startOver).mock.calls).toEqual([feed]);
});
