/*
 * Checks against a fake store that the hook takes over a stored choice, and that a tap made before
 * the stored value arrives outlasts it.
 */
import { act, renderHook } from '@testing-library/react';

import { storedItems } from '@/native/keyValue/fake';
import { settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useVideoMuted, VIDEO_MUTED_KEY } from './useVideoMuted';

beforeEach(() => startOver());

it('is as the last film was left, unless somebody taps before the device has answered', async () => {
  storedItems.set(VIDEO_MUTED_KEY, 'true');
  const { result, unmount } = renderHook(useVideoMuted);
  await act(() => settle());
  expect(result.current[0]).toBe(true);
  unmount();

  storedItems.set(VIDEO_MUTED_KEY, 'false');
  const next = renderHook(useVideoMuted).result;
  // Nothing has been read yet, so this turns the initial false into true; the late 'false' must
  // not undo it.
  act(() => next.current[1]());
  await act(() => settle());
  expect([next.current[0], storedItems.get(VIDEO_MUTED_KEY)]).toEqual([true, 'true']);
});
