/*
 * Takes the unread count through a restart: it is loaded, changed on the device, wiped from memory
 * and asked for again, first without an answer and then with one.
 */
import { resetInMemoryAccountState } from '@/core/session/viewer';
import { server } from '@/native/http/fake';
import { json, noAnswer, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useMessageStore } from '../store';

jest.mock('@/native/olm', () => jest.requireActual('@/testing/quickOlm'));

test('what was unread the last time shows after a start without a connection', async () => {
  startOver();
  jest.spyOn(console, 'error').mockImplementation(() => {});
  const unread = async () => {
    await useMessageStore.getState().loadUnreadCount();
    return useMessageStore.getState().unreadCount;
  };
  server.answer = () => json({ count: 3 });
  expect(await unread()).toBe(3);
  // One conversation is read, and the app closes before it asks again.
  useMessageStore.setState({ unreadCount: 1 });
  await settle();
  resetInMemoryAccountState();

  server.answer = noAnswer;
  // It is 1 and not 3: what counts is the last state before the restart, not the server's last
  // answer.
  expect(await unread()).toBe(1);
  server.answer = () => json({ count: 0 });
  expect(await unread()).toBe(0);
});
