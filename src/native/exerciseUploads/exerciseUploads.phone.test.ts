import notifee from 'react-native-notify-kit';

import { files } from '@/native/files';

import { exerciseUploadWorker as worker } from '.';

jest.mock('@/native/exerciseCamera', () => ({
  exerciseCamera: { processExerciseVideo: () => new Promise(() => {}) },
}));

test('a phone goes on with a picked video when its app is left, unless that waits for its owner', async () => {
  let isOwner = false;
  const display = jest.spyOn(notifee, 'displayNotification');
  await worker.resumeExerciseUploads({
    isOwner: () => isOwner,
    hasVideo: async () => true,
    tokenFor: async () => 'token',
  });
  const sourceUri = `${files.documentsFolder}row-picked.mp4`;
  await files.writeText(sourceUri, 'film');
  const addresses = { uploadUrl: '', statusUrl: '', cancelUrl: '', uploadToken: '' };
  const job = { id: 'row', exercise: { id: '5', owner: 'user:1' }, name: 'Row', startSec: 0, endSec: 60, sourceUri };
  await worker.startExerciseUpload({ ...job, ...addresses });
  expect(display).not.toHaveBeenCalled();

  isOwner = true;
  await worker.startExerciseUpload({ ...job, ...addresses });
  expect(display.mock.lastCall![0].android).toMatchObject({ asForegroundService: true });
});
