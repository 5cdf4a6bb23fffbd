/*
 * Runs the editor with the real stores against a fake server, and reads the outcome from the
 * switches, the stored layout and the open dialog.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { useNavPrefsStore } from '@/core/navPrefs/store';
import { useProfileStore } from '@/core/profile/store';
import { sentRequests, server } from '@/native/http/fake';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { BarEditor } from './BarEditor';

/**
 * Settling inside `act` lets the request, its answer and the redraw finish before anything is
 * checked.
 */
const press = (role: string, name: string) =>
  act(async () => {
    fireEvent.click(screen.getByRole(role, { name }));
    await settle();
  });
/**
 * In drawn order: sections in the bar first, then hidden ones. Home, Messages and Profile have a
 * lock and don't appear.
 */
const switches = () => screen.getAllByRole('switch').map((one) => one.getAttribute('aria-label'));

beforeEach(() => {
  startOver();
  // A dialog left from the test before would otherwise answer for this one.
  useDialogStore.getState().close();
});

test('moves step over a section that is switched off', async () => {
  useProfileStore.setState({ nutritionTracking: false });
  useNavPrefsStore.setState({
    tabs: ['feed', 'nutrition', 'running'],
    layout: ['feed', 'nutrition', 'running', 'home', 'messages', 'profile'],
  });
  // Echoes what was sent, as a server that accepts the change.
  server.answer = (request) => json(JSON.parse(request.body as string));
  render(<BarEditor />);
  expect(switches()).toEqual(['Feed', 'Running', 'Progress', 'Strength', 'Explore', 'Notes']);
  await press('button', 'Move Running to the left');
  // One step takes Running past Feed, its visible neighbour, while the undrawn Nutrition keeps the
  // middle place.
  expect(useNavPrefsStore.getState().layout.slice(0, 3)).toEqual(['running', 'nutrition', 'feed']);
});

test('a bar that could not be saved is as it was, and the person hears of it', async () => {
  server.answer = () => json({}, 500);
  render(<BarEditor />);
  await press('switch', 'Running');
  expect(switches().slice(0, 2)).toEqual(['Feed', 'Running']);
  expect(useDialogStore.getState().config?.title).toBe('Could not save navigation');
});

test('the last section stays, and a fifth finds no room, which the person hears', async () => {
  render(<BarEditor />);
  await press('switch', 'Explore');
  expect(useDialogStore.getState().config?.message).toBe('Hide another one first.');
  // Set directly, to get to a single section without saving.
  act(() => useNavPrefsStore.setState({ tabs: ['feed'], layout: ['feed', 'home', 'messages', 'profile'] }));
  await press('switch', 'Feed');
  expect(useDialogStore.getState().config?.message).toBe('One has to stay.');
  // Both refusals happen on the device, before any request.
  expect(sentRequests).toEqual([]);
  expect(useNavPrefsStore.getState().tabs).toEqual(['feed']);
});
