/*
 * Checks that the browser's question about notifications waits for the moment that
 * `watchForGoodMoment` reports. The setup hands that moment to `awaitNotificationPermission` as a
 * promise; the tests then change the message and preference stores and count the calls of `ask`.
 */
import { server } from '@/native/http/fake';
import { awaitNotificationPermission } from '@/native/notificationPermission';
import { json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import type { MessageRecord } from '../messages/records';
import { useMessageStore } from '../store';
import { watchForGoodMoment } from './goodMoment';
import { usePushPreferenceStore } from './preferences';

const ask = jest.fn(async () => 'granted');

let allowed: jest.Mock;
let stop: () => void;
beforeEach(async () => {
  startOver();
  ask.mockClear();
  allowed = jest.fn();
  const query = async () => ({ state: 'prompt' });
  Object.assign(globalThis, { Notification: { permission: 'default', requestPermission: ask } });
  Object.assign(navigator, { permissions: { query } });
  // A promise runs its executor at once, so `stop` is set before any test or `afterEach` needs it.
  void awaitNotificationPermission(new Promise<void>((found) => (stop = watchForGoodMoment(found)))).then(allowed);
  await settle();
});
afterEach(() => stop());

/**
 * Each call makes a new array, which matters because the watcher compares a conversation's
 * messages by identity.
 */
const show = (message: Partial<MessageRecord>) =>
  useMessageStore.setState({
    activeConversationId: 'a',
    messagesByConversation: { a: [message as MessageRecord] },
  });

test('a browser asks whether notifications may be shown once somebody has written a message', async () => {
  const now = new Date().toISOString();
  show({ deliveryStatus: 'sent', createdAt: now });
  show({ deliveryStatus: 'queued', createdAt: '2026-12-01T10:00:00Z' });
  await settle();
  expect(ask).not.toHaveBeenCalled();
  show({ deliveryStatus: 'sending', createdAt: now });
  // This calls `found` a second time, but a promise resolves only once, so there is still one
  // question.
  show({ deliveryStatus: 'queued', createdAt: now });
  await settle();
  expect(ask).toHaveBeenCalledTimes(1);
  expect(allowed).toHaveBeenCalledWith(true);
});

test('it also asks when a kind of push is switched on, not off', async () => {
  server.answer = () => json({});
  await usePushPreferenceStore.getState().update('likes', false);
  await settle();
  expect(ask).not.toHaveBeenCalled();
  // The step from off to on counts: the new value is true while the one before was false.
  await usePushPreferenceStore.getState().update('likes', true);
  await settle();
  expect(ask).toHaveBeenCalledTimes(1);
});
