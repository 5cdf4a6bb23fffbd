import { act, renderHook } from '@testing-library/react-native';
import { Camera } from 'expo-camera';
import { AppState } from 'react-native';

import { useCameraPermission } from './PhoneCamera';

const refused = { granted: false, canAskAgain: false } as never;
const granted = { granted: true } as never;

test('where the camera is refused for good, it is asked for again only once the settings allow it', async () => {
  const look = jest.spyOn(Camera, 'getCameraPermissionsAsync').mockResolvedValue(refused);
  const ask = jest.spyOn(Camera, 'requestCameraPermissionsAsync').mockResolvedValue(refused);
  const subscribe = jest.spyOn(AppState, 'addEventListener');
  const { result } = renderHook(() => useCameraPermission(() => {}));
  await act(async () => {});
  expect(result.current.picture).toBe('refused');

  // Each question takes the app from the front, and its return would be the reason for the next one.
  const comeBack = () => act(async () => subscribe.mock.lastCall![1]('active'));
  await comeBack();
  expect(ask).toHaveBeenCalledTimes(1);
  look.mockResolvedValue(granted);
  ask.mockResolvedValue(granted);
  await comeBack();
  expect(result.current.picture).toBe('granted');
});
