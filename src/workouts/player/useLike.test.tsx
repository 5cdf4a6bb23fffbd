/*
 * Checks that the heart in the player and the exercise library agree on a like while it waits in
 * the outbox, after the server has answered it and after the server has refused it. Each test
 * opens a player on the same workout, taps, and compares pairs of liked and count, starting from
 * false and 4.
 */
import { act, renderHook, waitFor } from '@testing-library/react';

import { reloadOutboxForViewer, startOutboxAutoFlush } from '@/core/queue/store';
import { useAuthStore } from '@/core/session/store';
import { server } from '@/native/http/fake';
import { useExerciseStore } from '@/exercises/store';
import { json, noAnswer } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { entriesOfDetail } from './records';
import { createPlayer, PlayerContext } from './state';
import { useLike } from './useLike';

jest.mock('expo-router', () => ({ router: {} }));

const squat = { id: 5, name: 'Squat', likedByMe: false, likeCount: 4 };

/** As after a reload: all that is known of the exercise is what the server says. */
function open() {
  const player = createPlayer('12');
  player.getState().install(entriesOfDetail({ id: 12, exercises: [{ id: 7, exercise: squat }] }));
  const wrapper = ({ children }: React.PropsWithChildren) => <PlayerContext value={player}>{children}</PlayerContext>;
  const { result, unmount } = renderHook(useLike, { wrapper });
  return {
    heart: () => [result.current.likedByMe, result.current.likeCount],
    tap: () => result.current.toggle(),
    unmount,
  };
}

/**
 * The library's list in the same form as `heart()`, so that one expectation can compare both.
 */
const inLibrary = () =>
  useExerciseStore.getState().myExercises.map(({ likedByMe, likeCount }) => [likedByMe, likeCount]);

let stop: () => void;
beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  startOver();
  useAuthStore.setState({ isLoggedIn: true });
  // This answer is for the fetch of the library below, which has to be over before a test sets an
  // answer of its own.
  server.answer = () => json([squat]);
  await useExerciseStore.getState().fetchMyExercises();
  stop = startOutboxAutoFlush();
  await reloadOutboxForViewer();
});
afterEach(() => stop());

it('keeps a like without reception, also in a player that is opened anew, and shows it in the library', async () => {
  server.answer = noAnswer;
  const first = open();
  await act(async () => first.tap());
  expect(first.heart()).toEqual([true, 5]);
  first.unmount();
  // This player is installed from the old data, with 4 likes and none by the viewer. The 5 it
  // shows can only come from the tap that still waits, laid over that data.
  const second = open();
  expect([second.heart(), inLibrary()]).toEqual([[true, 5], [[true, 5]]]);

  // 9 is no number that counting on the phone would give (4 + 1 = 5), so seeing it proves that the
  // server's count was taken over in both places.
  server.answer = () => json({ liked_by_me: true, like_count: 9 });
  await act(() => reloadOutboxForViewer());
  await waitFor(() => expect([second.heart(), inLibrary()]).toEqual([[true, 9], [[true, 9]]]));
});

it('takes back a like that the server refuses', async () => {
  server.answer = () => json({ detail: 'This exercise is private.' }, 403);
  const { heart, tap } = open();
  await act(async () => tap());
  // Once the refused like no longer waits, nothing lies over the 4 of the workout, and the library
  // has to come back to it too.
  await waitFor(() => expect([heart(), inLibrary()]).toEqual([[false, 4], [[false, 4]]]));
});
