/*
 * Checks that a list's end reached twice loads once, and that a failure shows until the next load
 * succeeds.
 */
import { act, renderHook } from '@testing-library/react';

import { useLoadMore } from './useLoadMore';

it('asks once at a time, says when nothing came, and can be asked again', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  const load = jest.fn<Promise<void>, []>().mockRejectedValueOnce(new Error('No reception')).mockResolvedValue();
  const { result } = renderHook(() => useLoadMore(load, 'Nothing older came'));
  const reachEnd = () =>
    act(async () => {
      // Both calls come before the next render, when `isLoadingMore` is still false on screen: the
      // second is turned away by what the ref holds.
      result.current.onEndReached();
      result.current.onEndReached();
    });
  await reachEnd();
  expect(result.current).toMatchObject({ isLoadingMore: false, hasFailedMore: true });
  expect(load).toHaveBeenCalledTimes(1);
  await reachEnd();
  expect(result.current).toMatchObject({ isLoadingMore: false, hasFailedMore: false });
  expect(load).toHaveBeenCalledTimes(2);
});
