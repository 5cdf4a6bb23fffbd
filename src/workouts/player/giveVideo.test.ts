/*
 * Follows a clip through the queue: it isn't uploaded while the server is silent, and goes out
 * when the queue is reloaded with the server answering.
 */
import { waitFor } from '@testing-library/react';

import { startConnectivityTracking } from '@/core/connectivity';
import { reloadOutboxForViewer, startOutboxAutoFlush } from '@/core/queue/store';
import { uploadVideoFor } from '@/exercises/uploads/jobs';
import { server, sentRequests } from '@/native/http/fake';
import { json, noAnswer, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { giveVideo } from './giveVideo';
import { draftEntry } from './records';

jest.mock('@/exercises/uploads/jobs', () => ({ uploadVideoFor: jest.fn() }));

it('keeps the video of an exercise that was made without reception, and gives it once the server has that', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  startOver();
  const stops = [startConnectivityTracking(), startOutboxAutoFlush()];
  await reloadOutboxForViewer();
  server.answer = noAnswer;
  const draft = draftEntry(0);
  // Clearing isDraft leaves the draft's own exercise id in place, which the server didn't give, so
  // giveVideo queues the clip instead of uploading it at once.
  await giveVideo({ ...draft, isDraft: false, exercise: { ...draft.exercise, name: 'Sled Push' } }, 'file:///sled.mp4');
  await settle();
  expect(uploadVideoFor).not.toHaveBeenCalled();

  // A POST answers with the numeric id 7, which must reach the upload as the string '7'; other
  // methods get an empty list.
  server.answer = ({ method }) => json(method === 'POST' ? { id: 7 } : []);
  await reloadOutboxForViewer();
  await waitFor(() => expect(uploadVideoFor).toHaveBeenCalled());
  expect(jest.mocked(uploadVideoFor).mock.calls).toEqual([[{ id: '7', name: 'Sled Push' }, 'file:///sled.mp4']]);
  expect(sentRequests.filter(({ method }) => method === 'POST').at(-1)!.body).toContain('Sled Push');
  stops.forEach((stop) => stop());
});
