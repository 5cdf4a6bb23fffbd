import { fireEvent, render, screen, waitFor } from '@testing-library/react';

import { ApiRequestError } from '@/core/api/client';

import { shareVideo } from '../../uploads/shareVideo';
import { useCameraStore } from '../cameraStore';
import { beginCameraFlow, getActiveCameraFlow } from '../flow';
import { TitleScreen } from './TitleScreen';

const mockScreen = { isFocused: true, goBack: jest.fn(), replace: jest.fn() };
jest.mock('../useCameraScreen', () => ({ useClipScreen: () => mockScreen }));
jest.mock('../widgets/Clip', () => ({ Clip: () => null }));
jest.mock('../../uploads/shareVideo', () => ({ shareVideo: jest.fn() }));

const start = jest.mocked(shareVideo);
const share = () => fireEvent.click(screen.getByRole('button', { name: 'Share Post' }));

it('keeps what was typed when the upload cannot start, and shares it the next time', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  beginCameraFlow('/workouts');
  useCameraStore.getState().setOriginalVideo('video', 8, 'poster');
  render(<TitleScreen />);
  fireEvent.change(screen.getByLabelText('Exercise Title'), { target: { value: ' Squat ' } });
  fireEvent.change(screen.getByLabelText('Caption / Comments'), { target: { value: ' Deep ' } });

  const refusal = { status: 400, data: { detail: 'Too many uploads.' } };
  start.mockRejectedValueOnce(new ApiRequestError('Request failed', refusal));
  share();
  expect(screen.getByText('Creating secure background job…')).toBeTruthy();
  expect(getActiveCameraFlow()?.phase).toBe('uploading');
  await screen.findByText('Too many uploads.');
  expect(getActiveCameraFlow()?.phase).toBe('editing');

  start.mockRejectedValueOnce(new Error(''));
  share();
  await screen.findByText('Could not start upload');

  start.mockResolvedValueOnce({ jobId: '7' });
  share();
  await waitFor(() => expect(mockScreen.replace).toHaveBeenCalledWith('/uploads', { jobId: '7' }));
  expect(start).toHaveBeenLastCalledWith({
    name: 'Squat',
    comments: 'Deep',
    sourceUri: 'video',
    startSec: 0,
    endSec: 8,
    thumbnailUri: 'poster',
  });
  expect([getActiveCameraFlow(), useCameraStore.getState().originalVideoUri]).toEqual([null, null]);
});
