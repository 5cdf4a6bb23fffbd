import { fireEvent, render, screen } from '@testing-library/react';

import { exerciseCamera } from '@/native/exerciseCamera';
import { useDialogStore } from '@/shell/dialog/appAlert';

import { endCameraFlow, getActiveCameraFlow } from '../flow';
import { RecordScreen } from './RecordScreen';

const mockScreen = { isFocused: true, goBack: jest.fn(), replace: jest.fn() };
jest.mock('../useCameraScreen', () => ({ useCameraScreen: () => mockScreen }));
jest.mock('expo-router', () => ({}));
jest.mock('@/native/exerciseCamera', () => ({ exerciseCamera: { openTrenixCamera: jest.fn() } }));

const openCamera = jest.mocked(exerciseCamera.openTrenixCamera);
const failure = (message: string, code?: string) => Object.assign(new Error(message), { code });

beforeEach(() => {
  jest.resetAllMocks();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  endCameraFlow();
  useDialogStore.getState().close();
});

it.each([
  ['was closed', failure('Closed', 'E_CANCELLED')],
  ['says so in words only', failure('User Cancelled')],
])('leaves without a message when the recorder %s', async (_, error) => {
  openCamera.mockRejectedValue(error);
  render(<RecordScreen />);
  await screen.findByText('Native Camera');
  expect(mockScreen.goBack).toHaveBeenCalledTimes(1);
  expect(useDialogStore.getState().config).toBeNull();
});

it('stays as it is when a recorder is open already', async () => {
  openCamera.mockRejectedValue(failure('Open', 'E_CAMERA_ALREADY_OPEN'));
  render(<RecordScreen />);
  await screen.findByText('Native Camera');
  expect([mockScreen.goBack.mock.calls.length, useDialogStore.getState().config]).toEqual([0, null]);
  expect(getActiveCameraFlow()).not.toBeNull();
});

it('tells another failure and tries again', async () => {
  openCamera.mockRejectedValueOnce(failure('No camera was found.'));
  render(<RecordScreen />);
  await screen.findByText('No camera was found.');
  expect(useDialogStore.getState().config).toMatchObject({ title: 'Camera failed', message: 'No camera was found.' });

  openCamera.mockResolvedValue({ uri: 'video' });
  fireEvent.click(screen.getByRole('button', { name: 'Try again' }));
  expect(screen.getByText('Opening camera…')).toBeTruthy();
  await screen.findByText('Native Camera');
  expect(mockScreen.replace).toHaveBeenCalledWith('/camera/trim');
  expect(getActiveCameraFlow()).toMatchObject({ phase: 'editing', returnTo: '/home' });
});

it('takes its message along when something else leads away', async () => {
  openCamera.mockRejectedValue(failure('No camera was found.'));
  const { unmount } = render(<RecordScreen />);
  await screen.findByText('No camera was found.');
  expect(useDialogStore.getState().config).not.toBeNull();
  unmount();
  expect(useDialogStore.getState().config).toBeNull();
});
