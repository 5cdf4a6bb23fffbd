import { act, fireEvent, render, screen } from '@testing-library/react';

import type { PlatformVideoProps } from '@/native/videoView/platformVideo.types';

import { AdaptiveExerciseMedia } from './AdaptiveExerciseMedia';

// Jest moves these mocks above the imports and lets their factories use outside variables only
// when the names begin with `mock`. Both objects are read at render time, when they exist.
jest.mock('@/shell/widgets/pictures/useCachedMediaUri', () => ({
  // An address without a copy comes back as it is, and null stays null.
  useCachedMediaUri: (address: string | null) => (address && mockFiles[address]) ?? address,
}));
jest.mock('./WorkoutVideoPlayer', () => ({
  WorkoutVideoPlayer: (props: PlatformVideoProps) => {
    // Kept so that a test can call the player's callbacks itself.
    mockVideo.props = props;
    return <div data-testid="video" />;
  },
}));
jest.mock('./ExercisePlaceholder', () => ({ ExercisePlaceholder: () => <div data-testid="placeholder" /> }));

/** What the device keeps, by address. */
const mockFiles: Record<string, string> = {};
/** What the shown video was given. */
const mockVideo: { props?: PlatformVideoProps } = {};
const picture = () => document.querySelector('img');
const isShown = (name: string) => screen.queryByTestId(name) !== null;

/** jsdom loads no pictures. */
function load(width: number, height: number) {
  const element = picture()!;
  // Own properties hide the prototype's getters. They can't be redefined with other values, so
  // each element takes one size.
  Object.defineProperties(element, { naturalWidth: { value: width }, naturalHeight: { value: height } });
  fireEvent.load(element);
}

// Width over height is held against the threshold: 1080 / 1920 is 0.56 and covers, 1920 / 1080 is
// 1.78 and is contained. A square has 1, which is above 0.85 yet covers when no threshold is
// given. Without a size there is no ratio, and the picture covers.
test.each([
  [1080, 1920, 0.85, 'cover'],
  [1920, 1080, 0.85, 'contain'],
  [1000, 1000, 0.85, 'contain'],
  [1000, 1000, undefined, 'cover'],
  [0, 0, 0.85, 'cover'],
])('a picture of %d × %d with the threshold %s: %s', (width, height, threshold, fit) => {
  render(<AdaptiveExerciseMedia imageSource="https://h.test/a.gif" coverAspectThreshold={threshold} />);
  load(width, height);
  expect(picture()!.style.objectFit).toBe(fit);
});

test('a broken picture gives way to the placeholder, the next exercise gets a new try', () => {
  const { rerender } = render(<AdaptiveExerciseMedia imageSource={{ uri: 'https://h.test/a.gif' }} />);
  fireEvent.error(picture()!);
  expect(isShown('placeholder')).toBe(true);
  rerender(<AdaptiveExerciseMedia imageSource={{ uri: 'https://h.test/b.gif' }} />);
  expect(picture()!.getAttribute('src')).toBe('https://h.test/b.gif');
  rerender(<AdaptiveExerciseMedia imageSource={null} />);
  expect(isShown('placeholder')).toBe(true);
});

test('a picture that is there sooner shows until the other one has loaded, and where that fails', () => {
  const media = <AdaptiveExerciseMedia imageSource="https://h.test/a.gif" standIn="https://h.test/a.jpg" />;
  const addresses = () => [...document.querySelectorAll('img')].map((element) => element.getAttribute('src'));
  const { unmount } = render(media);
  expect(addresses()).toEqual(['https://h.test/a.jpg', 'https://h.test/a.gif']);
  fireEvent.load(document.querySelectorAll('img')[1]!);
  expect(addresses()).toEqual(['https://h.test/a.gif']);
  unmount();

  render(media);
  fireEvent.error(document.querySelectorAll('img')[1]!);
  expect(addresses()).toEqual(['https://h.test/a.jpg']);
});

test("the device's copy shows although the remote picture has failed", () => {
  const { rerender } = render(<AdaptiveExerciseMedia imageSource="https://h.test/kept.gif" />);
  fireEvent.error(picture()!);
  expect(isShown('placeholder')).toBe(true);
  // The props stay the same and only the resolved address changes, so a failure must not be
  // remembered for the requested address. No other test uses this one, as the entry is never
  // removed.
  mockFiles['https://h.test/kept.gif'] = 'file:///kept.gif';
  rerender(<AdaptiveExerciseMedia imageSource="https://h.test/kept.gif" />);
  expect(picture()!.getAttribute('src')).toBe('file:///kept.gif');
});

test('a picture stands over its video until that is loaded, and in its place when it fails', () => {
  const media = <AdaptiveExerciseMedia imageSource="https://h.test/a.gif" videoSource="https://h.test/a.mp4" />;
  const { unmount } = render(media);
  expect(mockVideo.props).toMatchObject({ shouldPlay: true, isLooping: true, isMuted: true, resizeMode: 'cover' });
  expect(picture()).not.toBeNull();
  // With the size still unknown the video covered; 1920 by 1080 is wide enough to be contained.
  act(() => mockVideo.props!.onReadyForDisplay!({ naturalSize: { width: 1920, height: 1080 } }));
  expect(picture()).toBeNull();
  expect(mockVideo.props).toMatchObject({ resizeMode: 'contain' });
  unmount();

  // Mounted anew, because the first video has already loaded and its picture is gone.
  render(media);
  act(() => mockVideo.props!.onError!({ message: 'no such file' }));
  expect(isShown('video')).toBe(false);
  expect(picture()).not.toBeNull();
});
