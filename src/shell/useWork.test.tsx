/*
 * Drives the hook with promises that the test settles by hand, so that the state between a press
 * and its outcome can be looked at. A failure is read in one of two places: `problem` while the
 * hook is mounted, the dialog store once it is unmounted. That store outlives a single test, so it
 * is closed before each one.
 */
import { act, renderHook } from '@testing-library/react';

import { resetInMemoryAccountState } from '@/core/session/viewer';

import { useDialogStore } from './dialog/appAlert';
import { useWork } from './useWork';

const dialog = () => useDialogStore.getState().config;

/** Work that ends when the test says so. */
function heldWork() {
  // The stand-by functions do nothing until `work` is called; the promise then writes its own pair
  // into this same object, so a destructured `settle` stays current.
  const settle = { done: () => {}, fail: (_: Error) => {} };
  const work = jest.fn(() => new Promise<void>((done, fail) => Object.assign(settle, { done, fail })));
  return { work, settle };
}

beforeEach(() => useDialogStore.getState().close());

test('a second press does nothing while the first is on its way', async () => {
  const { work, settle } = heldWork();
  const { result } = renderHook(() => useWork());
  let outcomes: Promise<boolean[]>;
  act(() => {
    // Both calls fall into one render, where `isBusy` is still false, so only the hook's ref can
    // turn the second away.
    outcomes = Promise.all([result.current.run(work), result.current.run(work)]);
  });
  expect(result.current.isBusy).toBe(true);
  await act(async () => settle.done());
  expect(work).toHaveBeenCalledTimes(1);
  expect(await outcomes!).toEqual([true, false]);
  expect(result.current.isBusy).toBe(false);
});

test('what failed stands on the screen until the next try', async () => {
  const { result } = renderHook(() => useWork());
  await act(async () => void (await result.current.run(() => Promise.reject(new Error('The week is full.')))));
  expect(result.current).toMatchObject({ isBusy: false, problem: 'The week is full.' });
  act(() => result.current.clearProblem());
  expect(result.current.problem).toBe('');
  await act(async () => void (await result.current.run(() => Promise.reject(new Error('The week is full.')))));
  await act(async () => void (await result.current.run(() => Promise.resolve())));
  expect(result.current.problem).toBe('');
});

test('who has left the screen hears of a failure, and the next account does not', async () => {
  const fail = async (meanwhile: () => void) => {
    const { work, settle } = heldWork();
    const { result, unmount } = renderHook(() => useWork());
    act(() => void result.current.run(work));
    unmount();
    meanwhile();
    await act(async () => settle.fail(new Error('The week is full.')));
  };
  // The silent case goes first: a dialog left by the other one would still be in the store.
  await fail(resetInMemoryAccountState);
  expect(dialog()).toBeNull();
  await fail(() => {});
  expect(dialog()).toMatchObject({ message: 'The week is full.' });
});
