/*
 * Renders one row from a normalized conversation and checks its text for each delivery status and
 * as time passes.
 */
import { act, render, screen } from '@testing-library/react';

import { startOver } from '@/testing/startOver';

import { normalizeConversation } from '../../messages/fromServer';
import type { MessageDeliveryStatus } from '../../messages/records';
import { ConversationRow } from './ConversationRow';

beforeEach(() => {
  jest.useFakeTimers();
  startOver(1);
});
afterEach(() => jest.useRealTimers());

async function show(deliveryStatus: MessageDeliveryStatus) {
  const lastMessage = { id: 'm', body: 'River loop?', createdAt: new Date().toISOString() };
  const found = await normalizeConversation({ id: 'a', otherParticipant: { id: 2, username: 'mia' }, lastMessage }, 1);
  // The status is laid over the normalized message, so each case differs in nothing else.
  const conversation = { ...found, lastMessage: { ...found.lastMessage!, deliveryStatus } };
  render(<ConversationRow conversation={conversation} onPress={() => {}} />);
}

// A queued message reads like a sent one; only a failed one is marked.
test.each([
  ['sent', 'River loop?'],
  ['queued', 'River loop?'],
  ['failed', 'Not sent · River loop?'],
] as const)('a message that is %s reads "%s" among the conversations', async (status, text) => {
  await show(status);
  expect(screen.queryByText(text)).not.toBeNull();
});

test('the age of the last message goes on while the list is looked at', async () => {
  await show('sent');
  expect(screen.queryByText('now')).not.toBeNull();
  // The message was created at the faked present, so its age goes from 0 to exactly 5 minutes
  // without a new render from the test.
  act(() => jest.advanceTimersByTime(5 * 60_000));
  expect(screen.queryByText('5m')).not.toBeNull();
});
