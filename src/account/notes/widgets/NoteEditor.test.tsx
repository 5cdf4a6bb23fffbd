/*
 * Renders the editor against a fake server and checks which requests leave when it is closed or
 * its note deleted. The real store and queue run in between, so the outbox has to be started and
 * loaded before each test.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { reloadOutboxForViewer, startOutboxAutoFlush } from '@/core/queue/store';
import { sentRequests, server } from '@/native/http/fake';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { newDraft, noteFromAnswer } from '../records';
import { NoteEditor } from './NoteEditor';

/**
 * Waiting inside act lets the save, the queue and the updates of React finish before anything is
 * checked.
 */
const press = (name: string) =>
  act(async () => {
    fireEvent.click(screen.getByRole('button', { name }));
    await settle();
  });
const type = (label: string, value: string) =>
  fireEvent.change(screen.getByRole('textbox', { name: label }), { target: { value } });

jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));

let stop: () => void;
beforeEach(async () => {
  startOver();
  stop = startOutboxAutoFlush();
  await reloadOutboxForViewer();
});
afterEach(() => stop());

// The draft holds only spaces, which isWorthSaving trims away. The second note gets the text it
// already had. Only the third differs from what was opened, and its known id makes that a PATCH.
test.each([
  ['a blank draft', newDraft(), '  ', []],
  ['an unchanged note', noteFromAnswer({ id: 7, content: 'Cones' }), 'Cones', []],
  ['a changed note', noteFromAnswer({ id: 7, content: 'Cones' }), 'Cones, whistle', ['PATCH']],
])('closing %s sends what changed', async (_, note, content, methods) => {
  // A save with `before` first reads the list and looks for the note in it. Without the note
  // there, it would be created anew with a POST.
  server.answer = ({ method }) => json(method === 'GET' ? [note] : { id: 7 });
  const onClose = jest.fn();
  render(<NoteEditor note={note} onClose={onClose} />);
  type('Note', content);
  await press('Close');
  expect(sentRequests.map(({ method }) => method).filter((method) => method !== 'GET')).toEqual(methods);
  expect(onClose).toHaveBeenCalledTimes(1);
});

test('deleting a note asks first', async () => {
  server.answer = () => json(null, 204);
  const onClose = jest.fn();
  render(<NoteEditor note={noteFromAnswer({ id: 7, title: 'Cones' })} onClose={onClose} />);
  await press('Delete');
  const isDeleted = () => sentRequests.some(({ method }) => method === 'DELETE');
  expect([isDeleted(), onClose.mock.calls]).toEqual([false, []]);
  await act(async () => {
    // Button 0 is Cancel and button 1 is Delete, in the order in which askToDelete lists them.
    useDialogStore.getState().config!.buttons[1]!.onPress!();
    await settle();
  });
  expect(isDeleted()).toBe(true);
  expect(onClose).toHaveBeenCalledTimes(1);
});
