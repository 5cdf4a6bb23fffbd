/*
 * Runs the upload hook against a fake server that refuses the video first and takes it the second
 * time. One picked file is followed from the refusal, through the dialog's retry, to its removal
 * from the fake storage. The dialog is read from its store and its button pressed directly, so no
 * screen is rendered.
 */
import { act, renderHook, waitFor } from '@testing-library/react';

import { exerciseCamera } from '@/native/exerciseCamera';
import { storedFiles } from '@/native/files/fake';
import { sentRequests, server } from '@/native/http/fake';
import { pickVideo } from '@/native/mediaPicker';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { json } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { normalizeExercise } from '../records';
import { useVideoUpload } from './useVideoUpload';

jest.mock('@/native/exerciseCamera', () => ({ exerciseCamera: { processExerciseVideo: jest.fn() } }));
jest.mock('@/native/mediaPicker', () => ({ pickVideo: jest.fn() }));

it('sends a refused video again without another choice, and keeps it until then', async () => {
  startOver();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  const made = { uri: 'file:///a.mp4', thumbnailUri: 'file:///a.jpg', previewGifUri: 'file:///a.gif' };
  const source = 'file:///cache/squat.mp4';
  for (const uri of [source, ...Object.values(made)]) storedFiles.set(uri, new Uint8Array(8));
  jest.mocked(exerciseCamera.processExerciseVideo).mockResolvedValue(made);
  jest.mocked(pickVideo as () => Promise<object>).mockResolvedValue({ uri: source });

  let isRefused = true;
  const exercise = { id: '7', name: 'Squat' };
  // An exercise without a film answers everything else, so nothing suggests that the refused video
  // has arrived.
  server.answer = ({ method }) =>
    method === 'POST' && isRefused ? json({ detail: 'Too large.' }, 413) : json(exercise);
  const { result } = renderHook(() => useVideoUpload(normalizeExercise(exercise)));
  await act(() => result.current.upload());
  const { message, buttons } = useDialogStore.getState().config!;
  expect(message).toBe('Too large.');
  expect(storedFiles.has(source)).toBe(true);

  isRefused = false;
  // The second button is "Try again". Its handler doesn't hand back the promise of the sending, so
  // the end is waited for below.
  await act(async () => buttons[1]!.onPress!());
  await waitFor(() => expect(storedFiles.has(source)).toBe(false));
  expect(sentRequests.filter(({ method }) => method === 'POST')).toHaveLength(2);
  // Both tries share one picked file and one sender, so neither the choice nor the processing is
  // repeated.
  expect(pickVideo).toHaveBeenCalledTimes(1);
  expect(exerciseCamera.processExerciseVideo).toHaveBeenCalledTimes(1);
});
