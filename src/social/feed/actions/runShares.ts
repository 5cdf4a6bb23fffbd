import { client, stopOthers } from '@/core/api/client';
import { deleteAt } from '@/core/api/deleteAt';
import { defineAction } from '@/core/queue/defineAction';
import { madeId } from '@/core/queue/madeIds';
import type { OutboxEntry } from '@/core/queue/records';

import type { ShareAttachment } from '@/shell/posting/attachments';
import { withoutCards, withPublished, withWaiting, type Feed } from '../feed';
import { makeOptimisticPostCard, type SharedFigures } from '../pendingPost';
import type { ActivityPostCard } from '../records';
import { sendCaption } from './postChanges';
import { discardMediaAfter, publish, publishBy } from './sending';
import { uploadPostAttachments } from './uploadPostAttachments';

export interface RunShare {
  clientId: string;
  runId: string;
  caption: string;
  showMap: boolean;
  showSplits: boolean;
  /** Only for the card that waits, as far as the phone knows the run. */
  figures?: SharedFigures;
}
export interface RunShareWithMedia extends RunShare {
  /** Copies that stay until they are sent. */
  attachments: readonly ShareAttachment[];
}

const pathOf = ({ runId }: { runId: string }) => `/api/running/runs/${encodeURIComponent(runId)}/share/`;
/** By the phone's own name the server knows a share again that comes late, after it was taken back. */
const bodyOf = ({ caption, showMap, showSplits, clientId }: RunShare) => ({
  caption,
  show_map: showMap,
  show_splits: showSplits,
  clientId,
});

/** A run has one post: the newest share replaces the others, and the server hears of them in order. */
const dedupeKey = ({ runId }: { runId: string }) => `run.share:${runId}`;

const withoutRun = (feed: Feed, runId: string) => withoutCards(feed, (card) => String(card.runId) === runId);
const withShare = (feed: Feed, share: RunShare & Partial<RunShareWithMedia>, entry: OutboxEntry) =>
  withWaiting(
    withoutCards(feed, ({ runId, clientId }) => String(runId) === share.runId && clientId !== share.clientId),
    share,
    () => makeOptimisticPostCard(share, entry, { kind: 'run', runId: share.runId, ...share.figures }),
  );
const shown = {
  change: withShare,
  refused: withShare,
  reconcile: (feed: Feed, post: ActivityPostCard | null, { clientId, runId }: RunShare) =>
    post
      ? withPublished(
          withoutCards(feed, (card) => String(card.runId) === runId && card.id !== post.id),
          clientId,
          post,
        )
      : feed,
};

/** Takes the run's post back, also one whose share is on its way. The run itself stays. */
export const queueUnshare = defineAction<{ runId: string }, Feed>('post.unshare', {
  change: (feed, { runId }) => withoutRun(feed, runId),
  strategy: 'replace',
  dedupeKey,
  keepsRefused: true,
  send: (share) => deleteAt(pathOf(share)),
});

/** It was taken back while it waited for its next try. */
const isTakenBack = ({ runId }: RunShare) => queueUnshare.waiting().some(({ payload }) => payload.runId === runId);

/** A share that was edited on its way has its post already. */
async function editArrived({ clientId, caption }: RunShare): Promise<ActivityPostCard | undefined> {
  const known = madeId(clientId);
  return known ? sendCaption(known, caption) : undefined;
}

export const queueRunShare = defineAction<RunShare, Feed, ActivityPostCard | null>('run.share', {
  ...shown,
  strategy: 'replace',
  dedupeKey,
  keepsRefused: true,
  async send(share) {
    if (isTakenBack(share)) return null;
    return (await editArrived(share)) ?? publishBy(pathOf(share), bodyOf(share));
  },
});

/** Every try begins with the draft, so that a post never has only half of its photos. */
export const queueRunShareWithMedia = defineAction<RunShareWithMedia, Feed, ActivityPostCard | null>(
  'run.share_media',
  {
    ...shown,
    strategy: 'append',
    dedupeKey,
    keepsRefused: true,
    carriesFiles: true,
    async send(share, isCurrent) {
      if (isTakenBack(share)) return null;
      const arrived = await editArrived(share);
      if (arrived) return arrived;
      const { data: draft } = await client.post<{ postId: string | number }>(`${pathOf(share)}draft/`, bodyOf(share));
      const isWanted = () => !isTakenBack(share);
      await uploadPostAttachments(draft.postId, share.attachments, { isCurrent, isWanted });
      stopOthers(isCurrent);
      return isWanted() ? publish(draft.postId) : null;
    },
  },
);
discardMediaAfter(queueRunShareWithMedia.kind);
