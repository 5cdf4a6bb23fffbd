import { createAccountStore } from '@/core/accountStore';

import type { MessageRecord } from '../messages/records';
import type { KeptAttachment } from '../outbox/records';

/** What somebody is about to send. */
export interface Draft {
  text: string;
  attachment: KeptAttachment | null;
  /** The message that it answers. */
  replyTo: MessageRecord | null;
}

export const emptyDraft: Draft = { text: '', attachment: null, replyTo: null };

interface DraftState {
  /** By conversation. */
  drafts: Readonly<Record<string, Draft>>;
}

interface DraftActions {
  changeDraft(conversationId: string, change: Partial<Draft>): void;
}

/** Outlives the screen: who looks something up in between finds their words again. */
export const useDraftStore = createAccountStore<DraftState, DraftActions>({ drafts: {} }, ({ set }) => ({
  changeDraft: (conversationId, change) =>
    set(({ drafts }) => ({
      drafts: { ...drafts, [conversationId]: { ...(drafts[conversationId] ?? emptyDraft), ...change } },
    })),
}));

export const draftOf = (conversationId: string): Draft => useDraftStore.getState().drafts[conversationId] ?? emptyDraft;
