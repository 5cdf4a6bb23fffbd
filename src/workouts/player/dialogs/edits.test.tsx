/*
 * Runs the player's edits end to end, from the actions of `usePlayerEdits` through the real
 * dialogs to the requests that reach a fake server. Every test opens its own player, which the
 * hook, the dialogs and the error bar share through the context. Changes wait in an outbox, so a
 * test sees them sent only while the automatic flush is running; some start it late on purpose, to
 * check what was queued and in which order. Completing a workout is mocked, except where its place
 * in the queue matters.
 */
import { act, fireEvent, renderHook, screen, waitFor } from '@testing-library/react';

import { BASE_URL } from '@/core/api/address';
import { localToday } from '@/core/localDate';
import { reloadOutboxForViewer, startOutboxAutoFlush } from '@/core/queue/store';
import { useAuthStore } from '@/core/session/store';
import { sentRequests, server } from '@/native/http/fake';
import { NoAnswerError, type HttpAnswer } from '@/native/http/types';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { startOver } from '@/testing/startOver';

import { completeWorkout } from '../../logging/completeAction';
import { changeWorkout } from '../changeWorkout';
import { entriesOfDetail, type MetricField } from '../records';
import { save } from '../saving';
import { createPlayer, PlayerContext, type Player } from '../state';
import { EditDialogs } from './EditDialogs';
import { PlayerErrorBar } from './PlayerErrorBar';
import { usePlayerEdits, type PlayerEdits } from './usePlayerEdits';

// Resolves at once by default, so finishing succeeds without a request. Single tests swap in a
// pending promise, the real function or a probe for one call.
jest.mock('../../logging/completeAction', () => ({
  ...jest.requireActual('../../logging/completeAction'),
  completeWorkout: jest.fn(async () => {}),
}));
const mockRouter = {
  canGoBack: () => true,
  back: jest.fn(),
  replace: jest.fn(),
  dismissTo: jest.fn(),
  push: jest.fn(),
};
// Jest lifts this call above the constants, so the router is handed out by a getter that reads
// `mockRouter` only when it is used. The name has to begin with "mock" for Jest to allow the
// reference.
jest.mock('expo-router', () => ({
  get router() {
    return mockRouter;
  },
}));

/**
 * The order follows from the id: 7 gives 0 and 8 gives 1.
 */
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
/**
 * What was written to the server, oldest first, as pairs of "METHOD path" and parsed body. Reads
 * are left out, and a request without a body gives null.
 */
const sent = () =>
  sentRequests
    .filter(({ method }) => method !== 'GET')
    .map(({ method, url, body }) => [`${method} ${url.replace(BASE_URL, '')}`, JSON.parse(String(body ?? null))]);

let player: Player;
let edits: () => PlayerEdits;
/**
 * Without a username the workout is the viewer's own; with one it belongs to that user. Returns
 * the unmount function, which stands for leaving the player.
 */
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
  // A function, because the hook returns new actions on later renders and a stored result would go
  // stale.
  edits = () => result.current;
  return unmount;
};
const type = (value: string) => fireEvent.change(screen.getByRole('textbox'), { target: { value } });
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));

let viewerId = 0;
// Every test gets a viewer id of its own and cleared call counts, so a check such as "called once"
// covers that test alone. The server answers addresses containing "sessions" with the session and
// the rest with the workout.
beforeEach(() => {
  jest.restoreAllMocks();
  jest.clearAllMocks();
  startOver(++viewerId);
  useAuthStore.setState({ isLoggedIn: true });
  server.answer = ({ url }) => json(url.includes('sessions') ? session : workout);
});

describe('a value', () => {
  const change = (field: MetricField, value: string, isDefault = false) => {
    act(() => edits().pressMetric(field));
    type(value);
    if (isDefault) fireEvent.click(screen.getByRole('checkbox'));
    press('Apply');
  };
  let stop: () => void;
  // The flush has to run here, since these tests wait for requests that the edits only put in the
  // outbox.
  beforeEach(async () => {
    stop = startOutboxAutoFlush();
    await reloadOutboxForViewer();
  });
  afterEach(() => stop());

  it("is changed in today's training, and told of when the server refuses it", async () => {
    open();
    act(() => edits().pressMetric('sets'));
    type('0');
    press('Apply');
    expect(screen.getByRole('alert').textContent).toBe('Enter a value from 1 to 100.');
    press('Cancel');

    // The decimal comma is accepted: "22,5" is sent as the number 22.5.
    change('weightKg', '22,5');
    expect(screen.queryByRole('dialog')).toBeNull();
    const request = 'PUT /api/workout-sessions/3/exercise-items/7/';
    await waitFor(() => expect(sent().at(-1)).toEqual([request, { weightKg: 22.5, saveAsDefault: false }]));
    // A change for today goes to the session's item, so the entry of the workout keeps its 20.
    expect(player.getState().entries[0]!.weightKg).toBe('20');

    // Only the PUT is refused; the session can still be read, so the failure is that of the change
    // itself.
    server.answer = ({ method }) => (method === 'PUT' ? json({ detail: 'Not today.' }, 400) : json(session));
    change('weightKg', '25');
    expect((await screen.findByRole('alert')).textContent).toBe('Not changed: Not today.');
    press('Dismiss');
    await waitFor(() => expect(screen.queryByRole('alert')).toBeNull());
  });

  it('becomes the default of the workout on demand', async () => {
    open();
    change('sets', '5', true);
    // The exercise is in the workout twice, and only the entry that was edited takes the new
    // default.
    expect(player.getState().entries.map(({ sets }) => sets)).toEqual(['5', '3']);
    await waitFor(() => expect(sent().at(-1)![1]).toEqual({ setCount: 5, saveAsDefault: true }));
  });
});

describe('notes', () => {
  const write = (text: string) => {
    act(() => edits().openNotes());
    type(text);
    press('Save');
  };

  // The second entry is current after `showNext`, so the note must land on item 8 while item 7
  // travels along unchanged. The flush starts only after leaving, which shows that the save was
  // queued before the player went away.
  it('go with the whole list, as the server has it, also when the player is left at once', async () => {
    const leave = open();
    act(() => player.getState().showNext());
    write('Slower.');
    leave();
    const stop = startOutboxAutoFlush();
    await waitFor(() => expect(sent()).toHaveLength(1));
    stop();
    const [request, list] = sent()[0]!;
    expect(request).toBe('PUT /api/workouts/12/exercises/');
    expect(list).toMatchObject([
      { workout_exercise_id: '7', sets: 3, reps: 10, weight_kg: 20, notes: '' },
      { workout_exercise_id: '8', sets: 3, reps: 10, weight_kg: 20, notes: 'Slower.' },
    ]);
  });

  it('show what a slow phone brings late, and are there again when the player closes over them', async () => {
    const text = () => screen.getByRole<HTMLTextAreaElement>('textbox').value;
    const leave = open();
    act(() => edits().openNotes());
    // Nothing has been typed yet, so the field takes over the notes that arrive now.
    act(() => player.getState().editValues('7', { notes: 'Bench was taken' }));
    expect(text()).toBe('Bench was taken');
    type('Bench was free');
    leave();

    // A new player with the notes still empty: the text can only come from the draft. Discarding
    // it leads back to those empty notes, and Cancel then drops "Slower." for good.
    open();
    act(() => edits().openNotes());
    expect(text()).toBe('Bench was free');
    press('Draft restored. Discard the restored draft');
    expect(text()).toBe('');
    type('Slower.');
    press('Cancel');
    act(() => edits().openNotes());
    expect(text()).toBe('');
  });
});

describe('finishing', () => {
  const celebration = () => screen.queryByRole('dialog', { name: 'Workout complete!' });

  it('celebrates once the device keeps the completion, and leaves once', async () => {
    open();
    // Gets the promise's `resolve`, so the test decides when the completion counts as kept and can
    // look at the screen before that.
    let keep = () => {};
    jest.mocked(completeWorkout).mockReturnValueOnce(new Promise((resolve) => (keep = resolve)));
    await act(async () => edits().finish());
    expect(completeWorkout).toHaveBeenCalledWith('12');
    expect(celebration()).toBeNull();
    await act(async () => keep());
    expect(celebration()).toBeTruthy();
    press('Done');
    // Going back once more after Done must not navigate a second time, which would skip a screen.
    await act(async () => edits().goBack());
    expect(mockRouter.back).toHaveBeenCalledTimes(1);
  });

  // Both runs must leave the same three requests in the outbox; without reception every request
  // during the edits fails with a network error.
  it.each(['with', 'without'])('logs the sets that were typed just before, %s reception', async (reception) => {
    open();
    const answer = server.answer;
    if (reception === 'without') {
      server.answer = () => {
        throw new NoAnswerError('network');
      };
    }
    const { completeWorkout: complete } = jest.requireActual('../../logging/completeAction');
    jest.mocked(completeWorkout).mockImplementationOnce(complete);
    // The edit and the finish happen in one step with no save between them, so finishing itself
    // has to queue the 5 sets ahead of the completion.
    await act(async () => {
      player.getState().editValues('7', { sets: '5' });
      edits().finish();
    });
    // What is changed after the end takes the place of nothing before it.
    player.getState().editValues('7', { sets: '6' });
    await act(() => save(player));
    server.answer = answer;
    // Forgets what was sent so far, so the comparison sees only what the flush sends. The change
    // to 6 has to stay a request of its own after the completion; merged into the first, it would
    // alter the workout that was completed.
    sentRequests.length = 0;
    const stop = startOutboxAutoFlush();
    await reloadOutboxForViewer();
    await waitFor(() =>
      expect(sent()).toEqual([
        ['PUT /api/workouts/12/exercises/', expect.arrayContaining([expect.objectContaining({ sets: 5 })])],
        ['POST /api/workout-sessions/', { workoutId: '12', date: localToday(), complete: true }],
        ['PUT /api/workouts/12/exercises/', expect.arrayContaining([expect.objectContaining({ sets: 6 })])],
      ]),
    );
    stop();
  });

  it('makes an exercise of a title that was typed just before', async () => {
    open();
    let queuedBefore: unknown;
    // Looks into the queue at the moment of completion. A check afterwards couldn't tell whether
    // the new exercise was queued before it or after.
    jest.mocked(completeWorkout).mockImplementationOnce(async () => {
      queuedBefore = changeWorkout.waiting()[0]?.payload.exercises.at(-1)?.exercise.name;
    });
    act(() => {
      player.getState().setDraftTitle(player.getState().addDraft().key, 'Lunge');
      edits().finish();
    });
    await waitFor(() => expect(celebration()).toBeTruthy());
    expect(queuedBefore).toBe('Lunge');
  });

  it('completes nothing that could not be created', async () => {
    // Keeps the expected failure out of the test output; `restoreAllMocks` undoes it before the
    // next test.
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
      // Leaves a single draft without a title, which doesn't count as an exercise to train.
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
