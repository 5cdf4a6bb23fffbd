/*
 * Checks how a failed sending is turned into changes to its entry and a pause before the next try,
 * and how an attachment is posted. The verdicts are computed directly from made-up errors, while
 * the posting runs against fake files and a fake server, whose recorded requests reveal the time
 * limits.
 */
import { ApiRequestError } from '@/core/api/client';
import { MessageE2eeError, STATE_INACTIVE } from '@/e2ee/runtime/errors';
import { storedFiles } from '@/native/files/fake';
import { sentRequests, server } from '@/native/http/fake';
import { NoAnswerError } from '@/native/http/types';
import { json } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import type { MessageOutboxEntry } from './records';
import { judgeFailure, postUpload } from './upload';

beforeEach(() => startOver());

/**
 * Two tries are already counted, so a failure that counts makes it three, and the pause for three
 * is 4000 ms. A changed directory uses the pause for zero instead, 1000 ms.
 */
const entry = { attempts: 2, timeouts: 0, directoryReprepareCount: 0, conversationId: 'c' } as MessageOutboxEntry;
const refusal = (status: number, data: object = {}) => new ApiRequestError('Refused', { status, data });

// Each row holds a name, the error, the fields expected in the change and the pause. An undefined
// pause means that no retry is scheduled.
it.each<[string, unknown, Partial<MessageOutboxEntry>, number | undefined]>([
  ['silence', new ApiRequestError('Network Error'), { attempts: 3, lastError: 'Waiting for connection' }, 4000],
  ['a device set up anew', new MessageE2eeError('', STATE_INACTIVE), { lastError: 'Waiting for connection' }, 4000],
  [
    'a device that awaits its approval',
    new MessageE2eeError('', 'message_device_recovery_approval_pending'),
    { lastError: 'Waiting for connection' },
    4000,
  ],
  ['a busy server', refusal(429), { lastError: 'Waiting for connection' }, 4000],
  ['new devices', refusal(409, { code: 'message_delivery_directory_changed' }), { preparedEncryption: null }, 1000],
  [
    'a refused file',
    refusal(400, { attachment: ['Too large.'], detail: 'No.' }),
    { lastError: 'Too large.' },
    undefined,
  ],
  ['a refusal', refusal(403, { detail: 'No.' }), { status: 'failed', lastError: 'No.' }, undefined],
  ['a lost photo', new Error('It is gone.'), { status: 'failed', lastError: 'It is gone.' }, undefined],
])('decides what follows from %s', (_, error, change, retryInMs) => {
  const verdict = judgeFailure(entry, error);
  // Compares just the fields that a row names; others, such as the count of attempts, may be there
  // too.
  expect(verdict.change).toMatchObject(change);
  expect(verdict.retryInMs).toBe(retryInMs);
});

it('keeps no message waiting because the clock was set back while it was sent', () => {
  // A negative duration counts as zero, so the pause stays 4000 ms. Subtracted as it is, it would
  // stretch the pause to 304,000 ms.
  expect(judgeFailure(entry, new ApiRequestError('Network Error'), -300_000).retryInMs).toBe(4000);
});

it('encrypts anew for new devices once by itself', () => {
  // The count of 1 below has used up the single automatic renewal, so the same code now ends as a
  // plain refusal with the server's detail.
  const changed = refusal(409, { code: 'message_delivery_directory_changed', detail: 'Devices have changed.' });
  const { change } = judgeFailure({ ...entry, directoryReprepareCount: 1 }, changed);
  expect(change).toMatchObject({ status: 'failed', lastError: 'Devices have changed.' });
});

it('says that a photo is gone, and gives it more time on a weak connection after each time that ran out', async () => {
  const attachment = { encryptedBlobId: 'b', ciphertextSha256: 's', uri: 'u', name: 'b.bin', type: 't', kind: 'image' };
  // No file is stored under this uri yet, so the call rejects before a request goes out. The
  // rejection is caught as a value to be judged below.
  const gone: unknown = await postUpload({ conversationId: 'c', timeouts: 0 }, { fields: {}, attachment }).catch(
    (reason: unknown) => reason,
  );
  // The next try encrypts it anew.
  expect(judgeFailure(entry, gone).change).toMatchObject({
    lastError: 'The prepared encrypted attachment is no longer available.',
    preparedEncryption: null,
  });

  storedFiles.set(attachment.uri, new Uint8Array());
  const send = (timeouts: number) => postUpload({ conversationId: 'c', timeouts }, { fields: {}, attachment });
  server.answer = () => {
    throw new NoAnswerError('timeout');
  };
  // This try reaches the server and is the first recorded request, with the basic limit of 60,000
  // ms.
  const error: unknown = await send(0).catch((reason: unknown) => reason);
  expect(judgeFailure(entry, error).change.timeouts).toBe(1);
  server.answer = () => json({});
  // Long ago, so that no other test takes the line for a good one.
  const now = jest.spyOn(Date, 'now').mockReturnValue(0);
  // The limit doubles with each timeout: 1 gives 120,000 and 2 gives 240,000, while 9 would give
  // 30,720,000 and is capped at 600,000.
  for (const timeouts of [1, 2, 9]) await send(timeouts);
  now.mockRestore();
  expect(sentRequests.map(({ timeout }) => timeout)).toEqual([60_000, 120_000, 240_000, 600_000]);
});
