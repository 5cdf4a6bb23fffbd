import { act, fireEvent, renderHook, screen, waitFor } from '@testing-library/react';

import { BASE_URL } from '@/core/address';
import { localToday } from '@/core/localDate';
import { useAuthStore } from '@/core/session/store';
import { resetInMemoryAccountState } from '@/core/viewer';
import { sentRequests, server } from '@/native/http/fake';
import { NoAnswerError, type HttpAnswer } from '@/native/http/types';
import { useDialogStore } from '@/shell/dialog/appAlert';

import { completeWorkout } from '../../logging/completeAction';
import { useWorkoutLoggingStore } from '../../logging/store';
import { entriesOfDetail } from '../saving';
import { createPlayer, PlayerContext, type Player } from '../state';
import { EditDialogs } from './EditDialogs';
import { PlayerErrorBar } from './PlayerErrorBar';
import { usePlayerEdits, type PlayerEdits } from './usePlayerEdits';

jest.mock('../../logging/completeAction', () => ({ completeWorkout: jest.fn(async () => {}) }));
const mockRouter = {
  canGoBack: () => true,
  back: jest.fn(),
  replace: jest.fn(),
  dismissTo: jest.fn(),
  push: jest.fn(),
};
jest.mock('expo-router', () => ({
  get router() {
    return mockRouter;
  },
}));

const item = (id: number, exerciseId: number) => ({
  id,
  order: id - 7,
  sets: 3,
  reps: 10,
  weight_kg: 20,
  rest_sec: 60,
  notes: '',
  exercise: { id: exerciseId, name: 'Squat', likedByMe: false, likeCount: 4 },
});
/** The same exercise twice. */
const workout = { id: 12, title: 'Legs', exercises: [item(7, 5), item(8, 5)] };
const session = { sessionId: '3', workoutId: '12', date: localToday() };
const json = (body: unknown, status = 200): HttpAnswer => ({ status, body: JSON.stringify(body) });
const sent = () =>
  sentRequests
    .filter(({ method }) => method !== 'GET')
    .map(({ method, url, body }) => [`${method} ${url.replace(BASE_URL, '')}`, JSON.parse(String(body ?? null))]);

let player: Player;
let edits: () => PlayerEdits;
const open = (username: string | null = null) => {
  player = createPlayer('12', username);
  player.getState().install(entriesOfDetail(workout));
  const { result, unmount } = renderHook(usePlayerEdits, {
    wrapper: ({ children }) => (
      <PlayerContext value={player}>
        {children}
        <EditDialogs />
        <PlayerErrorBar />
      </PlayerContext>
    ),
  });
  edits = () => result.current;
  return unmount;
};
const type = (value: string) => fireEvent.change(screen.getByRole('textbox'), { target: { value } });
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));

beforeEach(() => {
  jest.restoreAllMocks();
  jest.clearAllMocks();
  resetInMemoryAccountState();
  useAuthStore.setState({ isLoggedIn: true });
  sentRequests.length = 0;
  server.answer = ({ url }) => json(url.includes('sessions') ? session : workout);
});

describe('a value', () => {
  it("is changed in today's training, and stays typed when that fails", async () => {
    open();
    server.answer = ({ method }) => (method === 'PUT' ? json({ detail: 'Not today.' }, 400) : json(session));
    act(() => edits().pressMetric('weightKg'));
    type('22,5');
    press('Apply');
    expect((await screen.findByRole('alert')).textContent).toBe('Not today.');
    expect(screen.getByRole<HTMLInputElement>('textbox').value).toBe('22,5');

    server.answer = () => json(session);
    press('Apply');
    await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
    expect(sent().at(-1)).toEqual([
      'PUT /api/workout-sessions/3/exercise-items/7/',
      { weightKg: 22.5, saveAsDefault: false },
    ]);
    expect(player.getState().entries[0]!.weightKg).toBe('20');
  });

  it('becomes the default on demand, and is then read again from the workout', async () => {
    open();
    act(() => edits().pressMetric('sets'));
    type('5');
    fireEvent.click(screen.getByRole('checkbox'));
    server.answer = ({ url }) =>
      json(url.includes('sessions') ? session : { ...workout, exercises: [{ ...item(7, 5), sets: 5 }, item(8, 5)] });
    press('Apply');
    await waitFor(() => expect(player.getState().entries.map(({ sets }) => sets)).toEqual(['5', '3']));
    expect(sent().at(-1)![1]).toEqual({ setCount: 5, saveAsDefault: true });
  });

  it('goes into a new session when the one at hand is of another day', async () => {
    await useWorkoutLoggingStore.getState().loadSession('12');
    useWorkoutLoggingStore.setState(({ sessionsByWorkoutId: { 12: old } }) => ({
      sessionsByWorkoutId: { 12: { ...old!, sessionId: '2', date: '2020-01-01' } },
    }));
    open();
    act(() => edits().pressMetric('restSec'));
    expect(screen.queryByRole('checkbox')).toBeNull();
    type('90');
    press('Apply');
    await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
    expect(sent().at(-1)![0]).toBe('PUT /api/workout-sessions/3/exercise-items/7/');
  });
});

describe('notes', () => {
  const write = (text: string) => {
    act(() => edits().openNotes());
    type(text);
    press('Save');
  };

  it('go with the whole list, as the server has it, also when the player is left at once', async () => {
    const leave = open();
    act(() => player.getState().showNext());
    write('Slower.');
    leave();
    await waitFor(() => expect(sent()).toHaveLength(1));
    const [request, list] = sent()[0]!;
    expect(request).toBe('PUT /api/workouts/12/exercises/');
    expect(list).toMatchObject([
      { workout_exercise_id: '7', sets: 3, reps: 10, weight_kg: 20, notes: '' },
      { workout_exercise_id: '8', sets: 3, reps: 10, weight_kg: 20, notes: 'Slower.' },
    ]);
  });

  it("stay when they can't be saved, and the player says so", async () => {
    jest.spyOn(console, 'error').mockImplementation(() => {});
    open();
    server.answer = () => {
      throw new NoAnswerError('network');
    };
    write('Slower.');
    expect((await screen.findByRole('alert')).textContent).toBe(
      'Could not save your changes. They are kept on this phone.',
    );
    act(() => player.getState().install(entriesOfDetail(workout)));
    expect(player.getState().entries[0]).toMatchObject({ notes: 'Slower.', unsaved: { notes: 'Slower.' } });
    press('Dismiss');
    expect(screen.queryByRole('alert')).toBeNull();
  });
});

it('likes an exercise wherever it stands, until the server refuses', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  open();
  const likes = () => player.getState().entries.map(({ exercise }) => exercise.likeCount);
  let refuse = () => {};
  server.answer = () =>
    new Promise((resolve) => {
      refuse = () => resolve(json({}, 500));
    });
  act(() => edits().toggleLike());
  expect([edits().isLiked, edits().likeCount, likes()]).toEqual([true, 5, [5, 5]]);
  await waitFor(() => expect(sent()).toHaveLength(1));
  act(() => refuse());
  await waitFor(() => expect([edits().isLiked, edits().likeCount, likes()]).toEqual([false, 4, [4, 4]]));
});

describe('finishing', () => {
  const celebration = () => screen.queryByRole('dialog', { name: 'Workout complete!' });

  it('celebrates once the device keeps the completion, and leaves once', async () => {
    open();
    let keep = () => {};
    jest.mocked(completeWorkout).mockReturnValueOnce(new Promise((resolve) => (keep = resolve)));
    await act(async () => edits().finish());
    expect(completeWorkout).toHaveBeenCalledWith('12');
    expect(celebration()).toBeNull();
    await act(async () => keep());
    expect(celebration()).toBeTruthy();
    press('Done');
    await act(async () => edits().goBack());
    expect(mockRouter.back).toHaveBeenCalledTimes(1);
  });

  it('completes nothing that could not be created', async () => {
    jest.spyOn(console, 'error').mockImplementation(() => {});
    open();
    player.getState().set({ workoutId: 'optimistic-1' });
    act(() => edits().finish());
    expect(screen.getByText('Completing the workout…')).toBeTruthy();
    await waitFor(() => expect(useDialogStore.getState().config?.title).toBe('Workout not completed'));
    expect(completeWorkout).not.toHaveBeenCalled();
    expect(screen.queryByRole('dialog')).toBeNull();
  });

  it('needs an exercise', () => {
    open();
    act(() => {
      player.setState({ entries: [] });
      player.getState().addDraft();
      edits().finish();
    });
    expect(useDialogStore.getState().config?.title).toBe('Nothing to train yet');
    expect(completeWorkout).not.toHaveBeenCalled();
  });

  it("only leads back from somebody else's workout", () => {
    open('ben');
    act(() => edits().pressMetric('sets'));
    expect(screen.queryByRole('dialog')).toBeNull();
    act(() => edits().finish());
    expect(completeWorkout).not.toHaveBeenCalled();
    expect(mockRouter.dismissTo).toHaveBeenCalledWith({ pathname: '/users/[username]', params: { username: 'ben' } });
  });
});
