import { read } from '@/core/api/fields';
import { byPhoneClock } from '@/core/api/serverClock';
import { localNotifications } from '@/native/localNotifications';
import type { PushMessage } from '@/native/pushService/types';
import { useNotificationStore } from '@/social/community/notifications/store';

import { useMessageStore } from '../store';
import { channelOf } from './channels';
import { acknowledgeMessageNotificationHandled, displayMessageNotification } from './messageNotifications';
import { conversationOfPush, type PushData } from './pushData';

/** With bad reception a notification doesn't wait for the counts. */
const PATIENCE_MS = 2_000;

/** Brings the counts up to date that a push changes. Never rejects. */
export const refreshUnread = (data: PushData): Promise<void> =>
  read(data).text('type') === 'message'
    ? useMessageStore.getState().catchUpRealtime()
    : useNotificationStore.getState().loadUnreadCount();

/** Somebody looks at the conversation, or has just come back to the app, where they see what is new. */
function isSeenAnyway(data: PushData, inFrontSince: number): boolean {
  if (conversationOfPush(data) === useMessageStore.getState().activeConversationId) return true;
  const sentAt = read(data).number('sentAt');
  return sentAt > 0 && byPhoneClock(sentAt) <= inFrontSince;
}

/** `inFrontSince` gives when the app came to the front; 0 when it isn't there. */
export async function showInFront({ data, notification }: PushMessage, inFrontSince: () => number): Promise<void> {
  const patience = new Promise((resolve) => setTimeout(resolve, PATIENCE_MS));
  await Promise.race([refreshUnread(data), patience]);

  if (conversationOfPush(data) !== null) {
    if (isSeenAnyway(data, inFrontSince())) await acknowledgeMessageNotificationHandled(data);
    else await displayMessageNotification(data);
    return;
  }
  const { title, body = '' } = notification ?? {};
  if (!title && !body) return;
  await localNotifications.display({
    title: title || 'Trenix',
    body,
    data,
    channelId: channelOf(read(data).text('type')),
  });
}
