/*
 * Checks that `ClipFilm` gives up on an address that failed and starts again when another one
 * comes. A mock stands in for the player, so the test calls its `onError` by hand and reads the
 * props it was last given.
 */
import { act, render } from '@testing-library/react';

import type { ExerciseClip } from '../records';
import { ClipFilm } from './ClipFilm';

/**
 * Jest lifts `jest.mock` above this line and lets its factory name an outer variable that begins
 * with `mock`. The arrow function below reads it only at rendering, when it is set.
 */
const mockPlayer = jest.fn();
jest.mock('@/exercises/widgets/WorkoutVideoPlayer', () => ({
  WorkoutVideoPlayer: (props: object) => mockPlayer(props),
}));

it('plays a clip whose address no longer held as soon as a refresh has brought the next one', () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  const film = (signature: string) => {
    const clip = { id: '1', hlsUrl: null, videoUrl: `https://media.test/film.mp4?Signature=${signature}` };
    return <ClipFilm clip={clip as ExerciseClip} isActive isPaused={false} isMuted speed={1} onPicture={() => {}} />;
  };
  const { rerender } = render(film('old'));
  // Without a stream the film is the only source, so a single error leaves none.
  act(() => mockPlayer.mock.lastCall[0].onError({}));
  mockPlayer.mockClear();
  rerender(film('old'));
  expect(mockPlayer).not.toHaveBeenCalled();
  rerender(film('new'));
  expect(mockPlayer.mock.lastCall[0].source.uri).toMatch(/Signature=new$/);
});
