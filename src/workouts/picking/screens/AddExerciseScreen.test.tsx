import { act, fireEvent, render, screen } from '@testing-library/react';
import { useEffect as mockUseEffect } from 'react';

import { ApiRequestError } from '@/core/api/client';
import { pickVideo } from '@/native/mediaPicker';
import type { PickVideo } from '@/native/mediaPicker/types';
import { useDialogStore } from '@/shell/dialog/appAlert';

import { createExerciseSaver, type ExerciseToSave } from '../exerciseSaver';
import { AddExerciseScreen } from './AddExerciseScreen';

let mockParams = {};
const mockRouter = {
  push: jest.fn(),
  navigate: jest.fn(),
  dismissTo: jest.fn(),
  dismissAll: jest.fn(),
  canDismiss: () => true,
};
jest.mock('expo-router', () => ({
  get router() {
    return mockRouter;
  },
  useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]),
  useLocalSearchParams: () => mockParams,
}));
jest.mock('@/native/mediaPicker', () => ({ pickVideo: jest.fn() }));
jest.mock('@/exercises/camera/pickedVideo', () => ({
  keepPickedVideo: async ({ uri }: { uri: string }) => uri,
  dropPickedVideo() {},
}));
jest.mock('../exerciseSaver', () => ({ createExerciseSaver: jest.fn() }));

const save = jest.fn();
const button = (name: string | RegExp) => screen.getByRole('button', { name });
const isOff = () => button('Save Exercise').getAttribute('aria-disabled') === 'true';
const press = (name: string | RegExp) => act(async () => void fireEvent.click(button(name)));
const type = (label: string, value: string) => fireEvent.change(screen.getByLabelText(label), { target: { value } });
const refusal = new ApiRequestError('refused', { status: 400, data: { detail: 'Too many exercises.' } });

beforeEach(() => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  jest.useFakeTimers();
  jest.clearAllMocks();
  jest.mocked(createExerciseSaver).mockReturnValue(save);
  mockParams = {};
});
afterEach(() => jest.useRealTimers());

it('keeps everything after a refusal, and opens the new exercise over the library in the end', async () => {
  jest
    .mocked<PickVideo>(pickVideo)
    .mockResolvedValueOnce(null)
    .mockResolvedValueOnce({ uri: 'file:///clips/squat.mp4' });
  render(<AddExerciseScreen />);
  type('Exercise title *', ' ');
  await press(/^Pick a video/);
  expect(isOff()).toBe(true);
  await press(/^Pick a video/);
  screen.getByText('Selected: squat.mp4');
  expect(isOff()).toBe(false);
  type('Comments', 'Deep');

  save.mockRejectedValueOnce(refusal).mockResolvedValueOnce('7');
  await press('Save Exercise');
  screen.getByText('Too many exercises.');
  await press('Save Exercise');
  const sent = { name: ' ', muscleGroup: 'Deep', videoUri: 'file:///clips/squat.mp4', workoutId: undefined };
  expect(save.mock.calls).toMatchObject([[sent], [sent]]);
  jest.advanceTimersByTime(1);
  expect(mockRouter.dismissAll).toHaveBeenCalled();
  expect(mockRouter.navigate).toHaveBeenCalledWith({
    pathname: '/workouts',
    params: { initialTab: 'exercises', t: expect.any(String) },
  });
  expect(mockRouter.push).not.toHaveBeenCalled();
  jest.advanceTimersByTime(500);
  expect(mockRouter.push).toHaveBeenCalledWith({
    pathname: '/player/single',
    params: { exerciseId: '7', t: expect.any(String) },
  });
});

it('takes a given title and video, and leads to the player of the workout', async () => {
  mockParams = { draftTitle: 'Squat', videoUri: 'file:///squat.mp4', returnToWorkoutId: '3' };
  render(<AddExerciseScreen />);
  expect(screen.queryByRole('button', { name: /video/ })).toBeNull();
  save.mockResolvedValueOnce('7');
  await press('Save Exercise');
  expect(mockRouter.dismissTo).toHaveBeenCalledWith({
    pathname: '/workouts/[id]/play',
    params: { id: '3', initialExerciseId: '7', t: expect.any(String) },
  });
});

it.each<[string, (exercise: ExerciseToSave) => Promise<string>, object | undefined]>([
  ['stays where they went', () => Promise.resolve('7'), undefined],
  ['hears of a failure', () => Promise.reject(refusal), { title: 'Not saved', message: 'Too many exercises.' }],
  [
    'can send its video again from there',
    ({ onMade }) => {
      onMade('7');
      return Promise.reject(refusal);
    },
    { message: '“Squat” is among your exercises, but without its video.' },
  ],
])('who leaves while it is saved %s', async (_, outcome, dialog) => {
  mockParams = { draftTitle: 'Squat', videoUri: 'file:///squat.mp4' };
  let end = () => {};
  save.mockImplementationOnce((exercise: ExerciseToSave) =>
    new Promise<void>((resolve) => (end = resolve)).then(() => outcome(exercise)),
  );
  const { unmount } = render(<AddExerciseScreen />);
  await press('Save Exercise');
  expect(isOff()).toBe(true);
  unmount();
  await act(async () => end());
  jest.advanceTimersByTime(1000);
  expect([mockRouter.dismissTo.mock.calls, mockRouter.push.mock.calls]).toEqual([[], []]);
  expect(useDialogStore.getState().config ?? undefined).toEqual(dialog && expect.objectContaining(dialog));
});

it('offers nothing for a second time that the server has made', async () => {
  jest.mocked<PickVideo>(pickVideo).mockResolvedValue({ uri: 'file:///clips/squat.mp4' });
  const title = () => screen.getByLabelText<HTMLInputElement>('Exercise title *').value;
  const open = async () => {
    const { unmount } = render(<AddExerciseScreen />);
    await press(/^(Pick a|Change) video/);
    return unmount;
  };
  let leave = await open();
  type('Exercise title *', 'Squat');
  save.mockRejectedValueOnce(refusal);
  await press('Save Exercise');
  leave();
  leave = await open();
  expect(title()).toBe('Squat');

  save.mockImplementationOnce(async ({ onMade }: ExerciseToSave) => {
    onMade('7');
    throw refusal;
  });
  await press('Save Exercise');
  expect(title()).toBe('Squat');
  leave();
  const { message, buttons } = useDialogStore.getState().config!;
  expect(message).toMatch(/^“Squat” is among your exercises, but without its video/);
  save.mockResolvedValueOnce('7');
  await act(async () => buttons[1]!.onPress!());
  expect(save.mock.lastCall).toMatchObject([{ name: 'Squat', videoUri: 'file:///clips/squat.mp4' }]);
  leave = await open();
  expect(title()).toBe('');

  type('Exercise title *', 'Lunge');
  let goOn = () => {};
  save.mockImplementationOnce(async ({ onMade }: ExerciseToSave) => {
    await new Promise<void>((resolve) => (goOn = resolve));
    onMade('8');
    return '8';
  });
  await press('Save Exercise');
  leave();
  await open();
  type('Comments', 'With a barbell');
  await act(async () => goOn());
  expect([title(), screen.getByLabelText<HTMLInputElement>('Comments').value]).toEqual(['', 'With a barbell']);
});
