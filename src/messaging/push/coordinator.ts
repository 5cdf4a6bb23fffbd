import { read } from '@/core/api/fields';
import { lifecycle } from '@/native/lifecycle';
import { localNotifications } from '@/native/localNotifications';
import type { ShownNotification } from '@/native/localNotifications/types';
import { pushService } from '@/native/pushService';
import type { PushMessage } from '@/native/pushService/types';
import type { CompanionProps } from '@/shell/registry';
import { notificationTargetRoute } from '@/social/community/notifications/targetRoute';

import { useMessageStore } from '../store';
import { clearMessageNotification } from './messageNotifications';
import { refreshUnread, showInFront } from './messagesInFront';
import { consumePendingMessageRoute, onRouteParked } from './parkedRoute';
import { conversationOfPush, type PushData } from './pushData';
import { keepRegistered } from './registration';

/** The screens of an app that a notification has started need this long. */
const START_MS = 250;

/** Handles pushes and what people do with notifications, as long as somebody is signed in. The function it gives ends it. */
export function runPushCoordinator({
  openRoute,
  viewerUserId,
}: Pick<CompanionProps, 'openRoute' | 'viewerUserId'>): () => void {
  let isEnded = false;
  let inFrontSince = lifecycle.current() === 'active' ? Date.now() : 0;

  function open(data: PushData, key: string): void {
    const route = notificationTargetRoute({ type: read(data).text('type'), data });
    if (route !== null && !isEnded) openRoute(route, key);
  }
  const openPushed = ({ data, messageId }: PushMessage) => open(data, messageId ? `fcm:${messageId}` : '');
  /** A conversation's notification keeps its id: the delivery tells a further one from the same. */
  const openLocal = ({ data, id }: ShownNotification) => open(data, `local:${id}:${read(data).text('deliveryId')}`);

  function clear(conversationId: string | null): void {
    if (conversationId) void clearMessageNotification(conversationId);
  }

  let looking: Promise<boolean> | undefined;
  /** Gives whether there was one. It is there only once, so it needs no key. */
  function openParkedRoute(): Promise<boolean> {
    looking ??= consumePendingMessageRoute()
      .then((route) => {
        if (!route || isEnded) return false;
        openRoute(route, '');
        return true;
      })
      .finally(() => (looking = undefined));
    return looking;
  }

  /** For the notification whose press has started the app. */
  function openAtStart<Notification extends { data: PushData }>(
    initial: Notification | null,
    openIt: (initial: Notification) => void,
  ): void {
    if (!initial || isEnded) return;
    void refreshUnread(initial.data);
    setTimeout(() => openIt(initial), START_MS);
  }
  /** A press that brings the app to the front reaches no listener. */
  async function openPressed(): Promise<void> {
    // It is taken in any case, or it would still be there the next time.
    const pressed = await localNotifications.takeInitial().catch(() => null);
    if (!(await openParkedRoute())) openAtStart(pressed, openLocal);
  }

  const stops = [
    keepRegistered(viewerUserId),
    pushService.onMessage((message) => {
      showInFront(message, () => inFrontSince).catch((error: unknown) =>
        console.warn('[push] A notification could not be shown.', error),
      );
    }),
    pushService.onOpened((message) => {
      void refreshUnread(message.data);
      openPushed(message);
    }),
    localNotifications.onEvent(({ type, notification }) => {
      clear(conversationOfPush(notification.data));
      if (type === 'pressed') openLocal(notification);
    }),
    // Whichever way a conversation opens, its notification has done its work.
    useMessageStore.subscribe(({ activeConversationId }, before) => {
      if (activeConversationId !== before.activeConversationId) clear(activeConversationId);
    }),
    lifecycle.subscribe((state) => {
      inFrontSince = state === 'active' ? Date.now() : 0;
      if (state !== 'active') return;
      void openPressed();
      // It came while the conversation was open but out of sight.
      clear(useMessageStore.getState().activeConversationId);
    }),
    onRouteParked(() => {
      if (lifecycle.current() === 'active') void openParkedRoute();
    }),
  ];
  clear(useMessageStore.getState().activeConversationId);

  const report = (error: unknown) => console.warn('[push] What started the app could not be opened.', error);
  pushService.takeInitial().then((initial) => openAtStart(initial, openPushed), report);
  void openPressed();

  return () => {
    isEnded = true;
    for (const stop of stops) stop();
  };
}
