/*
 * Presses the log-out row and answers its dialog, against the real session and dialog stores; the
 * navigation alone is mocked. One test walks through a refused device removal and then a plain
 * sign-out, in that order, since the second ends the session.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { useAuthStore } from '@/core/session/store';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { startOver as leave } from '@/shell/navigation';
import { settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { LogOutRow } from './LogOutRow';

// Imported as `leave`, apart from the testing helper of the same name.
jest.mock('@/shell/navigation', () => ({ startOver: jest.fn() }));

const dialog = () => useDialogStore.getState().config;
const choose = (text: string) =>
  act(async () => {
    fireEvent.click(screen.getByRole('button', { name: 'Log out' }));
    // The dialog isn't rendered here, so its button is found by text in the store and pressed by
    // hand.
    dialog()!.buttons.find((button) => button.text === text)!.onPress!();
    await settle(50);
  });

test('a device that can not be removed keeps its session; a plain sign-out leads to the feed', async () => {
  startOver();
  useAuthStore.setState({ isLoggedIn: true });
  render(<LogOutRow />);
  await choose('Remove device');
  expect(dialog()).toMatchObject({
    title: 'Device was not removed',
    message: 'Could not identify this messaging device.',
  });
  expect(useAuthStore.getState().isLoggedIn).toBe(true);
  // A failed removal must neither end the session nor move the viewer away.
  expect(leave).not.toHaveBeenCalled();

  await choose('Log out');
  expect(useAuthStore.getState().isLoggedIn).toBe(false);
  expect(leave).toHaveBeenCalledWith('/workouts/live_feed');
});
