import { client, SessionFailure } from '@/core/client';
import { defineAction } from '@/core/queue/defineAction';
import type { OutboxEntry } from '@/core/queue/records';
import { discardOutboxMedia } from '@/core/queue/stagedMedia';
import { onActionDone } from '@/core/queue/state';

import type { ShareAttachment } from './attachments';
import { makeOptimisticPostCard, type ActivityPostCard } from './records';
import { uploadPostAttachments } from './uploadPostAttachments';

type Cards = readonly ActivityPostCard[];

export interface RunShare {
  clientId: string;
  runId: string;
  caption: string;
  showMap: boolean;
  showSplits: boolean;
}
export interface RunShareWithMedia extends RunShare {
  /** Copies that stay until they are sent. */
  attachments: readonly ShareAttachment[];
}

const UPLOAD_LIMIT_MS = 20 * 60_000;

const pathOf = ({ runId }: RunShare) => `/api/running/runs/${encodeURIComponent(runId)}/share/`;
const bodyOf = ({ caption, showMap, showSplits }: RunShare) => ({
  caption,
  show_map: showMap,
  show_splits: showSplits,
});

/** A run has one post: the newest share replaces the others, and the server hears of them in order. */
const dedupeKey = ({ runId }: RunShare) => `run.share:${runId}`;
const onTop = (cards: Cards, card: ActivityPostCard, runId: string): Cards => [
  card,
  ...cards.filter((other) => other.runId !== runId && other.id !== card.id),
];
const shown = {
  change: (cards: Cards, share: RunShare & Partial<RunShareWithMedia>, entry: OutboxEntry) =>
    onTop(cards, makeOptimisticPostCard(share, entry, { kind: 'run', runId: share.runId }), share.runId),
  reconcile: (cards: Cards, post: ActivityPostCard, { runId }: RunShare) => onTop(cards, post, runId),
};

interface Published {
  post: ActivityPostCard;
}

export const queueRunShare = defineAction<RunShare, Cards, ActivityPostCard>('run.share', {
  ...shown,
  strategy: 'replace',
  dedupeKey,
  keepsRefused: true,
  send: async (share) => (await client.post<Published>(pathOf(share), bodyOf(share))).data.post,
});

/** Every try begins with the draft, so that a post never has only half of its photos. */
export const queueRunShareWithMedia = defineAction<RunShareWithMedia, Cards, ActivityPostCard>('run.share_media', {
  ...shown,
  strategy: 'append',
  dedupeKey,
  keepsRefused: true,
  timeLimitMs: UPLOAD_LIMIT_MS,
  async send(share, isCurrent) {
    const { data: draft } = await client.post<{ postId: string | number }>(`${pathOf(share)}draft/`, bodyOf(share));
    const postId = String(draft.postId);
    await uploadPostAttachments(postId, share.attachments, isCurrent);
    if (!isCurrent()) throw new SessionFailure('The signed-in account has changed.');
    return (await client.post<Published>(`/api/running/posts/${encodeURIComponent(postId)}/publish/`)).data.post;
  },
});

/** The device notes only after the answer that a share is done, and would need its photos once more until then. */
const KEPT_AFTER_SENDING_MS = 10_000;
onActionDone(({ kind, payload }) => {
  if (kind !== queueRunShareWithMedia.kind) return;
  const { clientId } = payload as RunShareWithMedia;
  setTimeout(() => void discardOutboxMedia(clientId), KEPT_AFTER_SENDING_MS);
});
