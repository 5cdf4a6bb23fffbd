/*
 * Checks what happens to a run whose saving fails, depending on the kind of failure and on whether
 * the screen is still open. The helper plays one failed attempt from the tap to the answer, and
 * returns what the dialog said, which buttons it had and whether the run was put aside.
 */
import { act, renderHook } from '@testing-library/react';

import { ApiRequestError } from '@/core/api/client';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { startOver } from '@/testing/startOver';

import { useRunEnd } from './useRunEnd';

jest.mock('expo-router', () => ({ router: {}, useNavigation: () => ({ isFocused: () => true }) }));
// The guard is replaced by one that lets everybody leave at once.
jest.mock('@/shell/useLeaveGuard', () => ({ useLeaveGuard: () => (leave: () => void) => leave() }));

/** A run whose runner taps Save, and may leave before the server has answered. */
async function save(failure: Error, isLeft = false) {
  startOver();
  useDialogStore.getState().close();
  jest.spyOn(console, 'error').mockImplementation();
  // Replaced as soon as `save` is called, so the test decides when the answer arrives. It has to
  // come after the tap, and after the unmount if there is one.
  let fail = () => {};
  const run = {
    save: () => new Promise<never>((_, reject) => (fail = () => reject(failure))),
    discard: jest.fn(),
    putAside: jest.fn(),
    remindOfRun: jest.fn(),
  };
  const { result, unmount } = renderHook(() => useRunEnd(true, run));
  act(() => result.current.onSave());
  // From here on the hook counts as closed, so the failure must not open a dialog.
  if (isLeft) unmount();
  await act(async () => fail());
  const dialog = useDialogStore.getState().config;
  return {
    said: dialog?.message,
    choices: dialog?.buttons.map(({ text }) => text),
    isPutAside: run.putAside.mock.calls.length > 0,
  };
}

/**
 * Carries no response, hence no status 400, and so takes the path on which saving later is
 * offered.
 */
const unanswered = new ApiRequestError('Network Error');
const FAILED = 'Could not save the run — it stays on screen, try again.';

it('offers to save a run later for which nobody answers', async () => {
  expect(await save(unanswered)).toEqual({ said: FAILED, choices: ['Save later', 'OK'], isPutAside: false });
});

it('leaves it to the queue when its runner has gone on meanwhile', async () => {
  expect(await save(unanswered, true)).toMatchObject({ said: undefined, isPutAside: true });
});

it('says what the server has against a run, which would be refused later as well', async () => {
  const detail = 'Nobody runs that fast. Check the distance and the time.';
  const refused = new ApiRequestError('400', { status: 400, data: { detail } });
  expect(await save(refused)).toEqual({ said: detail, choices: ['OK'], isPutAside: false });
});
