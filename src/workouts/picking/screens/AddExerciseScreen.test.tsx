/*
 * Renders AddExerciseScreen with a faked router, video picker and upload, and follows a save to
 * where it leads. The tests set mockParams and mockIsFocused before rendering, press buttons by
 * their names, and then look at the calls of the fakes and at storedFiles. Between them they cover
 * a refused save that is tried again, a workout that waits for the exercise, and a save that ends
 * after its screen is gone.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { ApiRequestError } from '@/core/api/client';
import { uploadVideoFor } from '@/exercises/uploads/jobs';
import { shareVideo } from '@/exercises/uploads/shareVideo';
import { storedFiles } from '@/native/files/fake';
import { sentRequests, server } from '@/native/http/fake';
import { pickVideo } from '@/native/mediaPicker';
import type { PickVideo } from '@/native/mediaPicker/types';
import { json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { AddExerciseScreen } from './AddExerciseScreen';

/**
 * The names start with "mock" because Jest lifts jest.mock above the imports and lets its factory
 * use outer variables with that prefix only.
 */
let mockParams = {};
let mockIsFocused = true;
const mockRouter = { replace: jest.fn(), dismissTo: jest.fn() };
jest.mock('expo-router', () => ({
  // A getter, since the factory runs while the imports load, when mockRouter has no value yet. It
  // is read at the first use instead.
  get router() {
    return mockRouter;
  },
  useNavigation: () => ({ isFocused: () => mockIsFocused }),
  useLocalSearchParams: () => mockParams,
}));
jest.mock('@/native/mediaPicker', () => ({ pickVideo: jest.fn() }));
jest.mock('@/exercises/uploads/jobs', () => ({ uploadVideoFor: jest.fn() }));
jest.mock('@/exercises/uploads/shareVideo', () => ({ shareVideo: jest.fn() }));

const share = jest.mocked(shareVideo);
const button = (name: string | RegExp) => screen.getByRole('button', { name });
const isOff = () => button('Save Exercise').getAttribute('aria-disabled') === 'true';
/**
 * Waits inside act until the promises that the press set off have settled, so that the next line
 * sees the screen as it is afterwards.
 */
const press = (name: string | RegExp) =>
  act(async () => {
    fireEvent.click(button(name));
    await settle();
  });
const field = (label: string) => screen.getByLabelText<HTMLInputElement>(label);
/**
 * Puts the value in place of the whole text; it doesn't add to it.
 */
const type = (label: string, value: string) => fireEvent.change(field(label), { target: { value } });
const SQUAT = 'file:///clips/squat.mp4';

beforeEach(() => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  jest.clearAllMocks();
  startOver();
  mockParams = {};
  mockIsFocused = true;
  // Stored anew for each test, as saving a picked video takes the file away from this address.
  storedFiles.set(SQUAT, new Uint8Array(8));
  jest.mocked<PickVideo>(pickVideo).mockResolvedValue({ uri: SQUAT });
});

it('keeps everything after a refusal, and leads to the upload of a copy in the end', async () => {
  // The first pick is called off and gives no video, so saving stays off. The title of one space
  // counts as filled in.
  jest.mocked<PickVideo>(pickVideo).mockResolvedValueOnce(null);
  render(<AddExerciseScreen />);
  type('Exercise title *', ' ');
  await press(/^Pick a video/);
  expect(isOff()).toBe(true);
  await press(/^Pick a video/);
  screen.getByText('Selected: squat.mp4');
  expect(isOff()).toBe(false);
  type('Comments', 'Deep');

  share.mockRejectedValueOnce(new ApiRequestError('', { status: 400, data: { detail: 'Too many exercises.' } }));
  await press('Save Exercise');
  screen.getByText('Too many exercises.');
  share.mockResolvedValueOnce({ jobId: '7' });
  await press('Save Exercise');
  const [[first], [second]] = share.mock.calls as [[object], [{ sourceUri: string }]];
  // The second try sends the very same values, the address of the kept video included.
  expect(second).toEqual(first);
  expect(second).toMatchObject({ name: ' ', comments: 'Deep', startSec: 0, endSec: 60 });
  // A picked video is gone from its first place and lives on at the address that was sent.
  expect([storedFiles.has(SQUAT), storedFiles.has(second.sourceUri)]).toEqual([false, true]);
  expect(mockRouter.replace).toHaveBeenCalledWith({ pathname: '/uploads', params: { jobId: '7' } });
});

it('brings an exercise into the workout that waits for it, while its given video is on the way', async () => {
  mockParams = { draftTitle: 'Squat', videoUri: SQUAT, returnToWorkoutId: '3' };
  server.answer = ({ url }) => json(url.includes('workouts') ? { id: 3, exercises: [] } : { id: 7 });
  render(<AddExerciseScreen />);
  // With a video given there is nothing to pick, so the row for it is missing.
  expect(screen.queryByRole('button', { name: /video/ })).toBeNull();
  await press('Save Exercise');
  expect(uploadVideoFor).toHaveBeenCalledWith({ id: '7', name: 'Squat' }, expect.stringMatching(/-picked\.mp4$/));
  expect(sentRequests.map(({ body }) => body)).toContain('{"exerciseIds":["7"]}');
  expect(mockRouter.dismissTo).toHaveBeenCalledWith({
    pathname: '/workouts/[id]/play',
    params: { id: '3', initialExerciseId: '7', t: expect.any(String) },
  });
  // It belongs to whoever has given it.
  expect(storedFiles.has(SQUAT)).toBe(true);
});

it('leaves alone who has gone elsewhere meanwhile, and what they have typed since', async () => {
  mockParams = { draftTitle: 'Squat', videoUri: SQUAT };
  // Holds the answer back until the test calls end, by which time another screen is showing.
  let end = () => {};
  share.mockReturnValueOnce(new Promise((resolve) => (end = () => resolve({ jobId: '7' }))));
  const { unmount } = render(<AddExerciseScreen />);
  type('Exercise title *', 'Front Squat');
  await press('Save Exercise');
  expect(isOff()).toBe(true);
  unmount();
  mockIsFocused = false;
  render(<AddExerciseScreen />);
  type('Comments', 'With a barbell');
  await act(async () => end());
  // "Front Squat" went with the finished save, while the comment typed on the second screen stays.
  expect([field('Exercise title *').value, field('Comments').value]).toEqual(['Squat', 'With a barbell']);
  expect(mockRouter.replace).not.toHaveBeenCalled();
});
