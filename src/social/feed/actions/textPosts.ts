import { client, stopOthers } from '@/core/api/client';
import { deleteAt } from '@/core/api/deleteAt';
import { findMade } from '@/core/api/findMade';
import { defineAction } from '@/core/queue/defineAction';
import { madeId } from '@/core/queue/madeIds';
import type { OutboxEntry } from '@/core/queue/records';

import type { ShareAttachment } from '@/shell/posting/attachments';
import { withoutCards, withPublished, withWaiting, type Feed } from '../feed';
import { makeOptimisticPostCard } from '../pendingPost';
import { normalizePost, type ActivityPostCard } from '../records';
import { sendCaption } from './postChanges';
import { discardMediaAfter, FEED_PATH, postPath, publish, publishBy } from './sending';
import { uploadPostAttachments } from './uploadPostAttachments';

export interface TextPost {
  /** The phone's own name for it, by which the server knows a repeated create. */
  clientId: string;
  caption: string;
  /** What it said before it was edited on its way. One of them may have arrived. */
  earlier?: readonly string[];
  /** And when it was written first. */
  since?: number;
}
export interface TextPostWithMedia extends TextPost {
  /** Copies that stay until they are sent. */
  attachments: readonly ShareAttachment[];
}
interface PostDelete {
  /** The server's id, or the phone's own name for a post that may have arrived without an answer. */
  postId: string;
  isUnsent?: boolean;
  /** Such a post, and when it was written. Earlier versions have queued deletes without. */
  unsent?: TextPost;
  since?: number;
}

/** All that is done to a post before the server is known to have it reaches the server in order. */
const keyOf = (postId: string) => `post:${postId}`;

const withPost = (feed: Feed, post: TextPost & Partial<TextPostWithMedia>, entry: OutboxEntry): Feed =>
  withWaiting(feed, post, () => makeOptimisticPostCard(post, entry));

const creates = {
  strategy: 'replace',
  dedupeKey: ({ clientId }: TextPost) => keyOf(clientId),
  keepsRefused: true,
  change: withPost,
  refused: withPost,
  reconcile: (feed: Feed, post: ActivityPostCard | null, { clientId }: TextPost): Feed =>
    post ? withPublished(feed, clientId, post) : feed,
} as const;

/** An earlier try may have made the post, with the caption that it had then; or it was edited on its way. */
const withCaption = async (post: ActivityPostCard, caption: string): Promise<ActivityPostCard> =>
  post.caption === caption ? post : sendCaption(post.id, caption);

const createDraft = async ({ clientId, caption }: TextPost) =>
  (await client.post<{ postId: string | number }>('/api/running/posts/', { caption, publish: false, clientId })).data
    .postId;

/** Nobody says the same twice within minutes, so their own post with that text is this one. */
async function findText(post: TextPost & Partial<TextPostWithMedia>, queuedAt: number) {
  const { clientId, caption, earlier = [], since = queuedAt, attachments = [] } = post;
  const said = [caption, ...earlier].filter((text) => text || attachments.length > 0);
  const found = await findMade(since, {
    path: FEED_PATH,
    isIt: ({ text, flag, value, list }) =>
      text('clientId') === clientId ||
      (said.includes(text('caption')) &&
        flag('isMine') &&
        !value('runId') &&
        list('media', (item) => item).length === attachments.length),
  });
  return found && normalizePost(found.data);
}

async function findPost(post: TextPost, queuedAt: number) {
  const found = await findText(post, queuedAt);
  return found && withCaption(found, post.caption);
}

export const queueDelete = defineAction<PostDelete, Feed>('post.delete', {
  change: (feed, { postId }) => withoutCards(feed, ({ id }) => id === postId || id === feed.published[postId]),
  strategy: 'replace',
  dedupeKey: ({ postId }) => keyOf(postId),
  keepsRefused: true,
  async send({ postId, isUnsent, unsent = { clientId: postId, caption: '' }, since = 0 }) {
    const known = isUnsent ? (madeId(postId) ?? (await findText(unsent, since))?.id) : postId;
    // The same create once more gives the id of what has arrived, or else a draft that nobody sees.
    await deleteAt(postPath(known ?? (await createDraft(unsent))));
  },
});

/** It was deleted while it waited for its next try. */
const isDeleted = ({ clientId }: TextPost) => queueDelete.waiting().some(({ payload }) => payload.postId === clientId);

export const queueTextPost = defineAction<TextPost, Feed, ActivityPostCard | null>('post.create_text', {
  ...creates,
  find: findPost,
  async send(post) {
    if (isDeleted(post)) return null;
    const { clientId, caption } = post;
    const known = madeId(clientId);
    if (known) return sendCaption(known, caption);
    return withCaption(await publishBy('/api/running/posts/', { caption, publish: true, clientId }), caption);
  },
});

export const queueTextPostWithMedia = defineAction<TextPostWithMedia, Feed, ActivityPostCard | null>(
  'post.create_media',
  {
    ...creates,
    carriesFiles: true,
    find: findPost,
    async send(post, isCurrent) {
      if (isDeleted(post)) return null;
      const known = madeId(post.clientId);
      if (known) return sendCaption(known, post.caption);
      const postId = await createDraft(post);
      const isWanted = () => !isDeleted(post);
      await uploadPostAttachments(postId, post.attachments, { isCurrent, isWanted });
      stopOthers(isCurrent);
      return isWanted() ? withCaption(await publish(postId), post.caption) : null;
    },
  },
);
discardMediaAfter(queueTextPostWithMedia.kind);
