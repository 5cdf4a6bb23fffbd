import type { AccountStoreAccess } from '@/core/accountStore';

import type { KeptAttachment } from '../outbox/records';
import type { ConversationRecord, MessageRecord, MessageUserRef } from './records';
import type { LoadOptions } from './sharedLoads';

/** Who writes in a conversation at this moment. */
export interface TypingIndicatorState {
  userId: number;
  username: string;
}

/** "gone": there is no such conversation, or it isn't the viewer's. No other try would help. */
export type LoadFailure = 'lost' | 'gone';

export interface MessageState {
  /** Newest activity first. */
  conversations: readonly ConversationRecord[];
  conversationsNextPage: string | null;
  conversationsLoading: boolean;
  conversationsRefreshing: boolean;
  conversationsLoadingMore: boolean;
  /** The next page was asked for and didn't come. */
  conversationsFailedMore: boolean;
  /** For the list: why it could not be loaded. */
  conversationsError: string | null;
  conversationsLoadedOnce: boolean;
  /** The device has told what they were when the app ran last. */
  conversationsRecalled: boolean;
  /** Over all conversations. */
  unreadCount: number;
  /** The conversation on screen. */
  activeConversationId: string | null;
  /** The socket to the server is open. */
  realtimeConnected: boolean;
  typingByConversation: Readonly<Record<string, TypingIndicatorState>>;
  /** Oldest first. Missing until the first messages of a conversation are there. */
  messagesByConversation: Readonly<Record<string, readonly MessageRecord[]>>;
  /** Where the older messages are; null when all are loaded. */
  messagesNextPage: Readonly<Record<string, string | null>>;
  messagesLoading: Readonly<Record<string, boolean>>;
  /** Why the last load of this conversation's newest messages failed; missing once one has succeeded. */
  messagesFailed: Readonly<Record<string, LoadFailure | undefined>>;
}

export const initialMessageState: MessageState = {
  conversations: [],
  conversationsNextPage: null,
  conversationsLoading: false,
  conversationsRefreshing: false,
  conversationsLoadingMore: false,
  conversationsFailedMore: false,
  conversationsError: null,
  conversationsLoadedOnce: false,
  conversationsRecalled: false,
  unreadCount: 0,
  activeConversationId: null,
  realtimeConnected: false,
  typingByConversation: {},
  messagesByConversation: {},
  messagesNextPage: {},
  messagesLoading: {},
  messagesFailed: {},
};

/** What somebody sends from a conversation. */
export interface MessageDraft {
  sender: MessageUserRef;
  body?: string;
  attachment?: KeptAttachment | null;
  /** The message that it answers. */
  replyTo?: MessageRecord | null;
  sharedExerciseId?: string;
  sharedExercise?: object | null;
}

/** No load rejects: what they find out is in the state. Some give whether they were good. */
export interface MessageLoading {
  loadConversations(options?: LoadOptions): Promise<boolean>;
  loadMoreConversations(): Promise<void>;
  loadUnreadCount(): Promise<void>;
  /** These two reject with the request's error. */
  searchUsers(query: string): Promise<readonly MessageUserRef[]>;
  startConversation(who: { username?: string; userId?: number }): Promise<ConversationRecord>;
  loadMessages(conversationId: string, options?: LoadOptions): Promise<boolean>;
  /** Loads the page of older ones. */
  loadMoreMessages(conversationId: string): Promise<void>;
  setActiveConversation(conversationId: string | null): void;
}

export interface MessageSending {
  /** Whether a message outlives the page from the tap on. */
  keepsAtOnce(): boolean;
  /** Resolves once it does, or once it is clear that this device can't. */
  getReadyToKeep(user: Pick<MessageUserRef, 'id'>): Promise<void>;
  /** Shows the message at once and gives it; the rest goes on by itself, also after a restart. */
  sendMessage(conversationId: string, draft: MessageDraft): MessageRecord;
  retryMessage(clientMessageId: string): void;
  /** Gives up a message that could not be sent. */
  discardMessage(clientMessageId: string): void;
  /** Sends what waits. Resolves once nothing more can be done for now. */
  flushOutbox(): Promise<void>;
  /** Shows what waits in this device's outbox, and begins to send it. Rejects when the messaging device fails. */
  hydrateOutbox(user: Pick<MessageUserRef, 'id'>): Promise<void>;
  /** The same, for somebody of whom something waits. */
  resumePendingOutbox(user: Pick<MessageUserRef, 'id'>): Promise<void>;
}

export interface MessageEvents {
  /**
   * Loads the newest messages and, once they are on the screen, tells their senders so. Never rejects: it tries again as
   * long as the conversation is open.
   */
  readNewest(conversationId: string): Promise<void>;
  /** One frame of the socket. */
  applyRealtimeEvent(event: object): void;
  setRealtimeConnected(isConnected: boolean): void;
  /** Loads what may have been missed, and sends what waits. Never rejects. */
  catchUpRealtime(): Promise<void>;
  /** Sets the viewer's reaction, or takes it back when it is this one already. */
  reactToMessage(message: MessageRecord, emoji: string): Promise<void>;
}

export type MessageActions = MessageLoading & MessageSending & MessageEvents;
export type MessageAccess = AccountStoreAccess<MessageState & MessageActions>;
