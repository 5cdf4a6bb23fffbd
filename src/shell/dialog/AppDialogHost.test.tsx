/*
 * Drives the mounted host through the store and the DOM: requests go in by appAlert, and answers
 * come from button clicks, the scrim or the Escape key. The tests fix the order of closing and
 * acting, which action a dismissal runs, and which haptic pulses are felt.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { Alert } from 'react-native';

import { haptics } from '@/native/haptics';

import { Sheet } from '../widgets/layers/Sheet';
import { appAlert, useDialogStore } from './appAlert';
import { AppDialogHost } from './AppDialogHost';

const titles = () => screen.queryAllByRole('dialog').map((dialog) => dialog.getAttribute('aria-label'));
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
/**
 * Stands in for the back key: in the browser the layers listen for Escape on key up.
 */
const pressBack = () => fireEvent.keyUp(document.body, { key: 'Escape' });

let pulses: string[];
beforeEach(() => {
  pulses = [];
  jest.spyOn(haptics, 'impact').mockImplementation(async (strength) => void pulses.push(strength));
  jest.spyOn(haptics, 'warning').mockImplementation(async () => void pulses.push('warning'));
  // The store belongs to the module and outlives each test, so a dialog left open by one would be
  // drawn in the next.
  useDialogStore.getState().close();
  render(<AppDialogHost />);
});

const show = (...request: Parameters<typeof appAlert>) => act(() => appAlert(...request));

test('one button is enough to read a message', () => {
  show('Saved', '');
  // The empty message adds no text, and leaving out the buttons gives a single OK.
  expect(screen.getByRole('dialog').textContent).toBe('SavedOK');
  press('OK');
  expect(titles()).toEqual([]);
  expect(pulses).toEqual(['light']);
});

test('an action runs after its dialog has closed, and may open the next one', () => {
  const openNext = jest.fn(() => {
    // Runs inside the action: the store must already be empty here, or closing afterwards would
    // take away the dialog opened on the next line.
    expect(useDialogStore.getState().config).toBeNull();
    appAlert('Gone');
  });
  show('Delete?', null, [
    { text: 'Cancel', style: 'cancel' },
    { text: 'Delete', style: 'destructive', onPress: openNext },
  ]);
  press('Delete');
  expect(openNext).toHaveBeenCalledTimes(1);
  expect(titles()).toEqual(['Gone']);
  expect(pulses).toEqual(['warning']);
});

test('a new dialog replaces the shown one, whose actions never run', () => {
  const cancel = jest.fn();
  show('First', null, [{ text: 'Cancel', style: 'cancel', onPress: cancel }]);
  show('Second');
  expect(titles()).toEqual(['Second']);
  press('OK');
  expect(titles()).toEqual([]);
  // Replacing is not dismissing, so even the cancel action of the first dialog stays unused.
  expect(cancel).not.toHaveBeenCalled();
});

describe.each([
  ['the back key', pressBack],
  ['a tap beside it', () => fireEvent.click(screen.getByTestId('scrim'))],
])('%s', (_way, dismiss) => {
  test('runs the cancel action and no other', () => {
    const ran: string[] = [];
    const button = (text: string, style?: 'cancel') => ({ text, style, onPress: () => ran.push(text) });
    show('Discard?', null, [button('Keep'), button('Cancel', 'cancel')]);
    dismiss();
    expect(titles()).toEqual([]);
    expect(ran).toEqual(['Cancel']);
    // Dismissing doesn't go through the press handler, which is where the pulses come from.
    expect(pulses).toEqual([]);
  });

  test('only closes a dialog without one', () => {
    const log = jest.fn();
    show('Log this meal?', null, [{ text: 'Log it', onPress: log }]);
    dismiss();
    expect(titles()).toEqual([]);
    expect(log).not.toHaveBeenCalled();
  });
});

test('the back key closes the dialog and leaves the sheet beneath it open', () => {
  const closeSheet = jest.fn();
  // Adds the sheet to the host already rendered before each test, so both layers are on the page
  // and compete for the key.
  render(
    <Sheet title="Create" onClose={closeSheet}>
      {null}
    </Sheet>,
  );
  show('Sure?');
  pressBack();
  expect(titles()).toEqual(['Create']);
  expect(closeSheet).not.toHaveBeenCalled();
  pressBack();
  expect(closeSheet).toHaveBeenCalledTimes(1);
});

test("React Native's own alerts arrive in the same dialog", () => {
  const retry = jest.fn();
  // Works because the host imports systemAlerts, whose web variant replaces Alert.alert when it
  // loads.
  act(() => Alert.alert('No camera', 'Plug one in.', [{ text: 'Retry', onPress: retry }]));
  expect(titles()).toEqual(['No camera']);
  press('Retry');
  expect(retry).toHaveBeenCalledTimes(1);
});
