/*
 * Tests `useWorkoutItems` with the real workout store and a fake server, for the two cases in
 * which a workout's exercises aren't simply there: its id changes while the hook is in use, or
 * loading fails. Each test replaces `server.answer` to decide when and how the server responds.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { useEffect as mockUseEffect } from 'react';

import { clearJsonCache } from '@/core/cache/jsonCache';
import { resetInMemoryAccountState } from '@/core/session/viewer';
import { server } from '@/native/http/fake';
import { NoAnswerError } from '@/native/http/types';

import { useStore } from '../store';
import { useWorkoutItems } from './useWorkoutItems';

// Without a navigator there is no focus, so a plain effect loads on mounting and again when the
// loader changes.
jest.mock('expo-router', () => ({ useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]) }));

beforeEach(async () => {
  for (const level of ['log', 'warn', 'error'] as const) jest.spyOn(console, level).mockImplementation(() => {});
  resetInMemoryAccountState();
  await clearJsonCache();
});

/**
 * 70 is the entry in the workout and 1 the exercise itself; the store gives both as texts.
 */
const workout = { id: 7, title: 'Legs', exercises: [{ id: 70, exercise: { id: 1, name: 'Squat' } }] };

it('stays with a workout that gets its id from the server meanwhile', async () => {
  let answer = () => {};
  // A promise's executor runs at once, so `answer` is already the function that releases the
  // server's response.
  const held = new Promise<void>((resolve) => (answer = resolve));
  server.answer = async () => {
    await held;
    return { status: 200, body: JSON.stringify(workout) };
  };
  useStore.getState().toggleExerciseSelection('1');
  await useStore.getState().createWorkoutFromSelection();
  // Read while the answer is held back, so the hook starts with the id from before the server's 7
  // and is never given another.
  const { id } = useStore.getState().workouts[0]!;
  const { result } = renderHook(() => useWorkoutItems(id));
  expect(result.current.items).toMatchObject([{ id: '1', workoutExerciseId: undefined }]);
  answer();
  await waitFor(() => expect(result.current.items).toMatchObject([{ id: '1', workoutExerciseId: '70' }]));
});

it('tells a workout that can’t be loaded from an empty one, and tries again', async () => {
  server.answer = () => {
    throw new NoAnswerError('network');
  };
  const { result } = renderHook(() => useWorkoutItems('7'));
  // No list at all means a failure here, while an empty workout gives [] below.
  await waitFor(() => expect(result.current).toMatchObject({ items: undefined, hasFailed: true }));
  server.answer = () => ({ status: 200, body: JSON.stringify({ ...workout, exercises: [] }) });
  act(() => result.current.reload());
  await waitFor(() => expect(result.current).toMatchObject({ items: [], hasFailed: false }));
});
