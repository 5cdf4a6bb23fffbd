/*
 * Checks how a picked screenshot is named and typed, and that feedback outlasts a lost answer.
 */
import { storedFiles } from '@/native/files/fake';
import { sentRequests, server } from '@/native/http/fake';
import { json, noAnswer } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { attachmentOf } from './attachment';
import { useFeedbackStore } from './store';

beforeEach(() => startOver());

// The ending is read without its query and in lower case, with jpg where there is none; a name or
// type from the picker goes first.
test.each([
  [{ uri: 'file:///a/shot.PNG?1' }, 'feedback-screenshot.png', 'image/png'],
  [{ uri: 'blob:http://127.0.0.1:4000/3f' }, 'feedback-screenshot.jpg', 'image/jpeg'],
  [{ uri: 'blob:1', fileName: 'Run.webp' }, 'Run.webp', 'image/webp'],
  [{ uri: 'file:///a.png', mimeType: 'image/heic' }, 'feedback-screenshot.png', 'image/heic'],
])('%p is sent as %s of %s', (picked, name, type) =>
  expect(attachmentOf(picked)).toEqual({ uri: picked.uri, name, type }),
);

test('feedback stays until it has arrived, and arrives once', async () => {
  const { attach, sendFeedback } = useFeedbackStore.getState();
  const screenshot = { uri: 'file:///shot.png' };
  expect(await sendFeedback('  ')).toBe(false);
  expect(sentRequests).toHaveLength(0);

  // Stored, so that the test can see the file stay after a failure and go after success.
  storedFiles.set(screenshot.uri, new Uint8Array(1));
  attach(screenshot);
  server.answer = noAnswer;
  await expect(sendFeedback('')).rejects.toThrow();
  expect(useFeedbackStore.getState()).toMatchObject({ screenshot, isSending: false });
  expect(storedFiles.has(screenshot.uri)).toBe(true);

  server.answer = () => json({}, 201);
  // Both start at once; the second finds the first under way and gives false without a request.
  expect(await Promise.all([sendFeedback(''), sendFeedback('')])).toEqual([true, false]);
  expect(useFeedbackStore.getState()).toMatchObject({ screenshot: null });
  expect(storedFiles.has(screenshot.uri)).toBe(false);
  const [lost, sent, ...others] = sentRequests;
  expect(others).toEqual([]);
  // The second try carries the key of the first, by which a server can tell that both are the same
  // feedback.
  expect(sent!.headers['Idempotency-Key']).toBe(lost!.headers['Idempotency-Key']);
  expect(sent!.body).toMatchObject({ parts: [{ name: 'message', value: '' }, { name: 'screenshot' }] });
});
