import { join } from 'node:path';

import { act, cleanup, fireEvent, render, screen } from '@testing-library/react-native';
import { ExpoRoot } from 'expo-router';
import makeContext from 'expo-router/build/testing-library/require-context-ponyfill';

import { useAuthStore } from '@/core/session/store';
import { lifecycle } from '@/native/lifecycle';
import { location } from '@/native/location';
import { useAudioCuesStore } from '@/running/cues/store';
import '@/startup';

const context = makeContext(join(__dirname, '../src/routes'), true, /\.tsx$/);

test('a run that goes on without a window is on screen again when the app is opened', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  jest.spyOn(location, 'startTask').mockResolvedValue(undefined);
  const stopTask = jest.spyOn(location, 'stopTask').mockResolvedValue(undefined);
  const state = jest.spyOn(lifecycle, 'current').mockReturnValue('active');
  useAudioCuesStore.setState({ countdownS: 0 });
  await useAuthStore.getState().login('ana', 'kavel-demo');
  await useAuthStore.getState().checkAuth();

  render(<ExpoRoot context={context} location="/running/live" />);
  fireEvent.press(await screen.findByText('Start run', undefined, { timeout: 20_000 }), { nativeEvent: {} });
  await screen.findByText('Pause', undefined, { timeout: 20_000 });

  state.mockReturnValue('background');
  await act(async () => cleanup());
  state.mockReturnValue('active');
  render(<ExpoRoot context={context} location="/" />);
  await screen.findByText('Pause', undefined, { timeout: 20_000 });
  expect(stopTask).not.toHaveBeenCalled();
});
