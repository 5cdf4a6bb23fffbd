// One notification for each conversation, with what was said last. All of it also works while no screen exists.
import { getFullUrl } from '@/core/api/address';
import { alone } from '@/core/alone';
import { client } from '@/core/api/client';
import { read } from '@/core/api/fields';
import { rememberViewer } from '@/core/session/viewer';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import { localNotifications } from '@/native/localNotifications';
import type { ConversationLine, NotificationEvent } from '@/native/localNotifications/types';

import { MESSAGES_CHANNEL } from './channels';
import { addLine, forgetAllLines, forgetLines } from './notificationLines';
import { forgetParkedRoute, parkRoute } from './parkedRoute';
import { conversationOfPush, type PushData } from './pushData';

const GROUP = 'messages';
const SUMMARY = 'messages-summary';
const LONGEST_ERROR = 500;

const idFor = (conversationId: string) => `messages-${conversationId}`;

/** What changes notifications happens one after another, also over all tabs: nothing comes back that was cleared. */
const inTurn = <Result>(work: () => Promise<Result>): Promise<Result> => alone('message-notifications', work);

/** Tells the server that this device has dealt with the push, or why it couldn't. Never rejects. */
async function acknowledge(data: PushData, error?: string): Promise<void> {
  const deliveryId = read(data).text('deliveryId');
  if (!deliveryId) return;
  const body = error === undefined ? { deliveryId } : { deliveryId, error: error.slice(0, LONGEST_ERROR) };
  await client.post('/api/push/deliveries/ack/', body).catch(() => {});
}

async function previewOf(data: PushData): Promise<string> {
  const { text } = read(data);
  const isEncrypted = text('encryptionVersion') === messageE2eeCoordinator.E2EE_VERSION;
  if (!isEncrypted || !text('encryptedPreviewCiphertext')) return text('preview') || 'Sent you a message';
  const preview = await messageE2eeCoordinator.decryptNotificationPreviewForActiveUser(data).catch(() => null);
  return preview || 'New encrypted message';
}

async function lineOf(data: PushData): Promise<ConversationLine> {
  const { number, text } = read(data);
  const username = text('senderUsername');
  const avatarUrl = getFullUrl(text('avatarUrl'));
  return {
    text: await previewOf(data),
    timestamp: number('sentAt') || Date.now(),
    senderName: text('senderName') || (username ? `@${username}` : 'New message'),
    ...(avatarUrl && { avatarUrl }),
  };
}

/** Shows what the push tells of, and acknowledges it. */
export async function displayMessageNotification(data: PushData): Promise<void> {
  const conversationId = conversationOfPush(data);
  if (conversationId === null) return;
  const isSameViewer = rememberViewer();
  let acknowledged: Promise<void> | undefined;
  await inTurn(async () => {
    if (!isSameViewer()) return;
    const conversation = await addLine(conversationId, await lineOf(data));
    const channelId = MESSAGES_CHANNEL.id;
    try {
      await localNotifications.createChannel(MESSAGES_CHANNEL);
      await localNotifications.display({ id: idFor(conversationId), conversation, data, channelId, group: GROUP });
    } catch (error) {
      acknowledged = acknowledge(data, error instanceof Error ? error.message : String(error));
      return;
    }
    acknowledged = acknowledge(data);
    const summary = { id: SUMMARY, title: 'New messages', data: { type: 'message-summary' }, isSummary: true };
    await localNotifications.display({ ...summary, channelId, group: GROUP }).catch(() => {});
  });
  // An app that a phone started for this push alone ends soon after, with whatever is still on its way.
  await acknowledged;
}

/** For a message that needs no notification, since the person sees it anyway. */
export async function acknowledgeMessageNotificationHandled(data: PushData): Promise<void> {
  if (conversationOfPush(data) !== null) await acknowledge(data);
}

/** Takes the conversation's notification away. Never rejects. */
export async function clearMessageNotification(conversationId: string): Promise<void> {
  try {
    await inTurn(async () => {
      await forgetLines(conversationId);
      await localNotifications.cancel(idFor(conversationId));
      const shown = await localNotifications.listDisplayed();
      const isGroupLeft = shown.some(({ group, id }) => group === GROUP && id !== SUMMARY);
      if (!isGroupLeft) await localNotifications.cancel(SUMMARY);
    });
  } catch {
    // It goes with the next one.
  }
}

export async function handleMessageNotificationBackgroundEvent({
  type,
  notification,
}: NotificationEvent): Promise<void> {
  const conversationId = conversationOfPush(notification.data);
  if (conversationId === null) return;
  const route = read(notification.data).text('route');
  // First of all, since the app is coming to the front.
  if (type === 'pressed' && route.startsWith('/')) await parkRoute(route);
  await inTurn(() => forgetLines(conversationId));
}

/** For the end of a session: the next person on this device sees nothing of it. */
export const forgetNotifications = (): Promise<void> =>
  inTurn(async () => {
    await Promise.all([forgetAllLines(), forgetParkedRoute(), localNotifications.cancelAll()]);
  });
