/*
 * Plays a finger's touches to the hook with a mocked recorder, and checks what is handed over,
 * told or armed. The recorder is one object for all tests and counts as recording from the start.
 * `hold` draws the hook and gives `touch`, which calls one handler inside `act`, so that its state
 * is drawn before the next touch.
 */
import { act, renderHook } from '@testing-library/react';

import { useDialogStore } from '@/shell/dialog/appAlert';

import type { MessageAttachmentDraft } from '../outbox/records';
import { MicrophoneRefused } from '../voice/noteRecorder';
import { useVoicePress } from './useVoicePress';

const mockRecorder = {
  start: jest.fn(),
  stop: jest.fn(),
  recording: true,
  starting: false,
  durationMs: 0,
  waveform: [],
  maxDurationMs: 120_000,
};
jest.mock('../voice/useVoiceRecorder', () => ({ useVoiceRecorder: () => mockRecorder }));

const recording = { uri: 'note' } as MessageAttachmentDraft;
const onRecorded = jest.fn();
const onProblem = jest.fn();

beforeEach(() => {
  // Resetting also takes away the implementations, so `start` and `stop` get theirs again below.
  jest.resetAllMocks();
  mockRecorder.durationMs = 0;
  mockRecorder.start.mockResolvedValue(undefined);
  mockRecorder.stop.mockImplementation(async (isCancelled: boolean) => (isCancelled ? undefined : recording));
});

const hold = () => {
  const hook = renderHook(() => useVoicePress({ onRecorded, onProblem }));
  // `current` is read at each call: `release` goes by the armed state of its own drawing, and an
  // older handler would miss the last move.
  const touch = (how: 'press' | 'move' | 'release' | 'lose', x = 300) => act(async () => hook.result.current[how](x));
  return { ...hook, touch };
};

it('sends what was recorded when the finger lets go', async () => {
  const { touch } = hold();
  await touch('press');
  await touch('release');
  // The first release has forgotten where the finger came down, so this one does nothing.
  await touch('release');
  expect(onRecorded.mock.calls).toEqual([[recording]]);
});

// Pressed at 300, it arms at 300 - 72 = 228 or less: 229 isn't far enough, 228 is. After 200 has
// armed it, 229 disarms it again.
it.each([
  ['far to the left', [229, 228], true],
  ['there and back', [200, 229], false],
])('cancels by letting go %s', async (_, places, isCancelled) => {
  const { result, touch } = hold();
  await touch('press');
  for (const place of places) await touch('move', place);
  expect(result.current.isCancelArmed).toBe(isCancelled);
  await touch('release');
  expect(mockRecorder.stop.mock.calls).toEqual([[isCancelled]]);
  expect(onRecorded).toHaveBeenCalledTimes(isCancelled ? 0 : 1);
  expect(result.current.isCancelArmed).toBe(false);
});

it('cancels when the system takes the finger away', async () => {
  const { touch } = hold();
  await touch('press');
  await touch('lose');
  expect(mockRecorder.stop).toHaveBeenCalledWith(true);
});

it('sends a note that has reached its longest, and nothing more when the finger lets go', async () => {
  const { rerender, touch } = hold();
  await touch('press');
  // A plain field draws nothing by itself; the hook sees the full length only with the `rerender`
  // below.
  mockRecorder.durationMs = 120_000;
  await act(async () => rerender());
  await touch('release');
  expect(onRecorded).toHaveBeenCalledTimes(1);
  expect(mockRecorder.stop).toHaveBeenCalledTimes(1);
});

it('leads whoever has refused the microphone to where they can allow it', async () => {
  mockRecorder.start.mockRejectedValueOnce(new MicrophoneRefused('Allow it.'));
  await hold().touch('press');
  expect(useDialogStore.getState().config).toMatchObject({ message: 'Allow it.' });
  // The one call is the press clearing an earlier problem; the refusal itself goes to the dialog.
  expect(onProblem.mock.calls).toEqual([['']]);
});

it('says why nothing is recorded or sent, and can be pressed again', async () => {
  mockRecorder.start.mockRejectedValueOnce(new Error('No microphone.'));
  mockRecorder.stop.mockRejectedValueOnce(new Error('Too short.'));
  const { touch } = hold();
  await touch('press');
  expect(onProblem).toHaveBeenLastCalledWith('No microphone.');
  // The failed start has cleared the pressed place, without which this press would be ignored.
  await touch('press');
  await touch('release');
  expect(onProblem).toHaveBeenLastCalledWith('Too short.');
});
