/*
 * Mounts the clip screen's hook with a recording in the store, goes back while its check for that
 * recording is still pending, and expects no camera flow to be left.
 */
import { act, renderHook } from '@testing-library/react';

import { settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useCameraStore } from './cameraStore';
import { beginCameraFlow, getActiveCameraFlow } from './flow';
import { useClipScreen } from './useCameraScreen';

jest.mock('expo-router', () => ({ router: { dismissTo: jest.fn() }, useIsFocused: () => true }));
jest.mock('@/shell/useLeaveGuard', () => ({ useLeaveGuard: () => (go: () => void) => go() }));

test('whoever closes the camera as soon as it shows can record again', async () => {
  startOver();
  useCameraStore.getState().setOriginalVideo('video', 8);
  beginCameraFlow('/home');
  const { result } = renderHook(() => useClipScreen('out'));
  act(() => result.current.goBack());
  // The pending check finishes here. Since somebody is leaving, it must not begin a flow again.
  await act(settle);
  expect(getActiveCameraFlow()).toBeNull();
});
