/*
 * Checks that a film and a clip go on after the app was in the background, and only if they are
 * still meant to play. Both get the same mocked player, so calls to its `play` can be counted,
 * while `go` acts as the phone by changing AppState and telling its listeners.
 */
import { act, render } from '@testing-library/react-native';
import { createRef } from 'react';
import { AppState } from 'react-native';

import { ClipPlayer, PlatformVideo } from '.';
import type { ClipPlayerHandle } from './types';

const library = jest.requireMock<typeof import('expo-video')>('expo-video');
const player = library.createVideoPlayer(null);
const plays = jest.spyOn(player, 'play');
const listeners = jest.spyOn(AppState, 'addEventListener');

const go = (state: 'active' | 'background') =>
  act(async () => {
    // Set before the listeners are called, so that code reading `currentState` agrees with what
    // they are told.
    Object.assign(AppState, { currentState: state });
    listeners.mock.calls.forEach(([, listener]) => listener(state));
  });

beforeEach(() => {
  jest.spyOn(library, 'useVideoPlayer').mockReturnValue(player);
  // Drops the recorded calls, earlier tests' listeners among them, but keeps the mocked return
  // value.
  jest.clearAllMocks();
});
afterEach(() => go('active'));

test('a film that the phone has paused behind another app goes on when somebody is back', async () => {
  const { rerender } = render(<PlatformVideo source="https://a.test/film.mp4" shouldPlay />);
  expect(plays).toHaveBeenCalledTimes(1);
  await go('background');
  // One that begins behind the other app would be heard there.
  rerender(<PlatformVideo source="https://a.test/film.mp4" shouldPlay rate={2} />);
  expect(plays).toHaveBeenCalledTimes(1);
  await go('active');
  expect(plays).toHaveBeenCalledTimes(2);
});

test('a clip goes on as well, unless it was paused', async () => {
  const clip = createRef<ClipPlayerHandle>();
  render(<ClipPlayer ref={clip} uri="file:///clip.mp4" />);
  await clip.current!.play();
  await go('background');
  await go('active');
  expect(plays).toHaveBeenCalledTimes(2);
  clip.current!.pause();
  await go('background');
  await go('active');
  expect(plays).toHaveBeenCalledTimes(2);
});
