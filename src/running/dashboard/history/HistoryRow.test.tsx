/*
 * Checks what can be done with one row of the history: opening its menu, sharing, and deleting
 * with a server that refuses. The dialogs are read from the dialog store and their buttons pressed
 * there, so no dialog has to be drawn.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { server } from '@/native/http/fake';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { answerLater, json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { normalizeRun } from '../../records';
import { useRunningStore } from '../../store';
import { HistoryRow } from './HistoryRow';

// The empty router has no push, so a press that tried to open a page would throw.
jest.mock('expo-router', () => ({ router: {}, useRouter: () => ({}) }));

test('a typed run, which has no page of its own, opens what can be done with it', () => {
  startOver();
  // Comes without splits, so a press on the row has to open the menu.
  const run = normalizeRun({ id: '1', date: '2026-05-04', distanceM: 5000, durationS: 1500 });
  const onShare = jest.fn();
  render(<HistoryRow run={run} onShare={onShare} />);
  const row = screen.getByRole('button', { name: /^5.00 km/ });
  fireEvent.click(row);
  fireEvent.click(screen.getByRole('button', { name: 'Delete run' }));
  expect(useDialogStore.getState().config?.message).toMatch(/^Remove the 5.0 km run/);
  fireEvent.click(row);
  // The row's own share button has the same name as the action in the sheet. The sheet comes later
  // in the document, so the last match is the one meant.
  fireEvent.click(screen.getAllByRole('button', { name: 'Share run' }).at(-1)!);
  expect(onShare).toHaveBeenCalledWith(run);
});

test('a run that is being deleted says so, and stays when it could not be', async () => {
  startOver();
  server.answer = () => json([{ id: '1', date: '2026-05-04', distanceM: 5000, durationS: 1500 }]);
  // The run has to be in the store and not only in the props, because the test checks that it is
  // still there after the failure.
  await useRunningStore.getState().fetchRuns();
  const [run] = useRunningStore.getState().runs;
  const { container } = render(<HistoryRow run={run!} onShare={() => {}} />);
  const isBusy = () => container.firstElementChild!.getAttribute('aria-busy') === 'true';

  // From here on requests wait until the test answers them, which leaves time to look at the row
  // in between. The first to wait is the deletion.
  const waiting = answerLater();
  // Stands for the long press, which asks about deleting without going through the menu.
  fireEvent.contextMenu(screen.getByRole('button', { name: /^5.00 km/ }));
  await act(async () => {
    useDialogStore.getState().config!.buttons!.find(({ text }) => text === 'Delete')!.onPress!();
    await settle();
  });
  expect(isBusy()).toBe(true);
  await act(async () => {
    // A refused deletion has to end the busy state, keep the run and tell the runner, as the
    // checks below ask in turn.
    waiting[0]!.answer(null, 500);
    await settle();
  });
  expect(isBusy()).toBe(false);
  expect(useRunningStore.getState().runs).toHaveLength(1);
  expect(useDialogStore.getState().config?.message).toBe('Could not delete the run.');
});
