/*
 * Checks when the prompt about background limits appears, with the phone's answers replaced by
 * spies and the dialog read from its store.
 */
import { backgroundLimits } from '@/native/backgroundLimits';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { startOver } from '@/testing/startOver';

import { maybePromptForReliableNotifications } from './reliability';

const dialog = () => useDialogStore.getState().config;

beforeEach(() => {
  startOver();
  useDialogStore.getState().close();
  jest.restoreAllMocks();
});

test('a phone that limits the app is spoken of once, and its own screen opens', async () => {
  // Nothing limits the app yet, so this call must not use up the one prompt.
  await maybePromptForReliableNotifications();
  expect(dialog()).toBeNull();

  jest.spyOn(backgroundLimits, 'hasVendorManager').mockResolvedValue(true);
  jest.spyOn(backgroundLimits, 'isBatteryOptimized').mockResolvedValue(true);
  const open = jest.spyOn(backgroundLimits, 'openVendorManager');
  await maybePromptForReliableNotifications();
  expect(dialog()?.message).toContain('Autostart');
  dialog()!.buttons[1]!.onPress!();
  // `onPress` gives no promise to wait for. A turn of the timer lets the check behind it finish
  // first.
  await new Promise((resolve) => setTimeout(resolve));
  expect(open).toHaveBeenCalledTimes(1);

  // Closed by hand, so that a dialog after the next call could only be a new one.
  useDialogStore.getState().close();
  await maybePromptForReliableNotifications();
  expect(dialog()).toBeNull();
});

test('a phone that does not tell is left alone', async () => {
  jest.spyOn(backgroundLimits, 'hasVendorManager').mockRejectedValue(new Error('unknown'));
  await maybePromptForReliableNotifications();
  expect(dialog()).toBeNull();
});
