/*
 * Builds the conversations' store from loading, events and sending, which share one `access` and
 * one message book, then hands the finished store to the keepers of the unread count and of the
 * talks.
 */
import { createAccountStore } from '@/core/accountStore';
import { keepUnreadCount } from '@/core/cache/keptCount';

import { createMessageBook } from './messages/book';
import { createEvents } from './messages/events';
import { keepTalks } from './messages/keptTalks';
import { createLoading, UNREAD_COUNT } from './messages/loading';
import { initialMessageState, type MessageActions, type MessageState } from './messages/state';
import { createMessageOutbox } from './outbox/outbox';

/** The viewer's conversations: what is loaded of them, what arrives, and what waits to be sent. */
export const useMessageStore = createAccountStore<MessageState, MessageActions>(initialMessageState, (access) => {
  const book = createMessageBook(access);
  // Made before the returned parts, since loading takes its `acknowledge` and the events take all
  // of it.
  const outbox = createMessageOutbox(access, book);
  return {
    ...createLoading(access, book, outbox.acknowledge),
    ...createEvents(access, book, outbox),
    ...outbox.sending,
  };
});
keepUnreadCount(useMessageStore, UNREAD_COUNT);
keepTalks(useMessageStore);
