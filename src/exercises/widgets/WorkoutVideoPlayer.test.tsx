/*
 * Checks which of two players WorkoutVideoPlayer picks and what it hands on. Both players are
 * replaced by mock functions that record their props, so a case renders the component and reads
 * the last call.
 */
import { render } from '@testing-library/react';

import { WorkoutVideoPlayer } from './WorkoutVideoPlayer';

/**
 * Jest lifts jest.mock above the imports and lets its factory refer to outer variables just when
 * their names begin with "mock".
 */
const mockView = jest.fn();
const mockPlatformVideo = jest.fn();
jest.mock('@/native/videoView', () => ({
  TrenixWorkoutVideoView: (props: object) => mockView(props),
  PlatformVideo: (props: object) => mockPlatformVideo(props),
}));

it("plays an address in the app's own view, held and with sound unless told otherwise", () => {
  // Spread from a variable, the extra prop passes the type check that would refuse it written out.
  const other = { testID: 'never handed on' };
  render(<WorkoutVideoPlayer source={{ uri: 'file:///a.mp4' }} resizeMode="cover" {...other} />);
  // toEqual skips properties that are undefined, so handlers and style needn't be listed.
  expect(mockView.mock.lastCall[0]).toEqual({
    sourceUri: 'file:///a.mp4',
    resizeMode: 'cover',
    shouldPlay: false,
    isLooping: false,
    isMuted: false,
    rate: 1,
  });
});

it.each([
  ['wrapped', { nativeEvent: { message: 'broken' } }, { message: 'broken' }],
  ['bare', { message: 'broken' }, { message: 'broken' }],
  ['missing', undefined, {}],
])('hands on what a %s event tells', (_, event, payload) => {
  const onError = jest.fn();
  render(<WorkoutVideoPlayer source={{ uri: 'file:///a.mp4' }} onError={onError} />);
  mockView.mock.lastCall[0].onError(event);
  expect(onError).toHaveBeenCalledWith(payload);
});

// A number such as 7 has no uri, so the props must arrive unchanged, without the defaults of the
// app's own view.
it.each([{ uri: '' }, 7, undefined])("leaves the source %j to the platform's player", (source) => {
  const props = { source, isLooping: true };
  render(<WorkoutVideoPlayer {...props} />);
  expect(mockPlatformVideo.mock.lastCall[0]).toEqual(props);
});
