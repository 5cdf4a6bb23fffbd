import { client, stopOthers } from '@/core/api/client';
import { deleteAt } from '@/core/api/deleteAt';
import { findMade } from '@/core/api/findMade';
import { defineAction } from '@/core/queue/defineAction';
import { madeId } from '@/core/queue/madeIds';
import type { OutboxEntry, TogglePayload } from '@/core/queue/records';

import {
  makeOptimisticComment,
  normalizeComment,
  type Comment,
  type CommentDraft,
  type CommentTarget,
} from './records';
import {
  changeComment,
  changeThread,
  threadKey,
  withComment,
  withoutComment,
  withPublished,
  type CommentThread,
  type Threads,
} from './threads';

export const COMMENTS_PATH = '/api/comments/';
export const commentPath = (id: string): string => `${COMMENTS_PATH}${encodeURIComponent(id)}/`;
const repliesPath = (id: string): string => `${commentPath(id)}replies/`;

const inThread = (
  threads: Threads,
  { targetType, targetId }: CommentTarget,
  change: (thread: CommentThread) => CommentThread,
): Threads => changeThread(threads, threadKey(targetType, targetId), change);

interface Toggle extends TogglePayload {
  desired: boolean;
  baseline: boolean;
}

/** Being there is a toggle: a comment that is deleted before it was ever sent leaves the queue with its delete. */
type CommentCreate = CommentDraft & Toggle;

export interface CommentDelete extends CommentTarget, Toggle {
  /** The server's id, or the phone's own for a comment that may have arrived without an answer. */
  commentId: string;
  /** Such a comment, and when it was written. Earlier versions have queued deletes without the time. */
  draft?: CommentDraft;
  since?: number;
  /** With the answers to it, which go as well. */
  count?: number;
  /** For where only the newest one shows: what goes, and what is the newest after that. */
  gone?: readonly Said[];
  newest?: Said | null;
}

/** Who said what. */
export type Said = Pick<Comment, 'body'> & Pick<Comment['author'], 'username'>;

/** A comment and its delete reach the server in this order. */
const keyOf = (id: string) => `comment:${id}`;

/** Null for a comment that was deleted elsewhere meanwhile. */
async function sendDraft({ clientId, parentId, targetType, targetId, body }: CommentDraft): Promise<Comment | null> {
  const { data } = parentId
    ? await client.post<object>(repliesPath(parentId), { body, clientId })
    : await client.post<object>(COMMENTS_PATH, { targetType, targetId, body, clientId });
  const comment = normalizeComment(data);
  return comment.deletedAt === null ? comment : null;
}

/** On the first page of what was said about the same thing, where the newest stands; a reply, among its siblings. */
async function findSaid({ clientId, parentId, targetType, targetId, body }: CommentDraft, since: number) {
  const found = await findMade(since, {
    ...(parentId ? { path: repliesPath(parentId) } : { path: COMMENTS_PATH, params: { targetType, targetId } }),
    isIt: ({ text, flag }) => text('clientId') === clientId || (flag('viewerCanEdit') && text('body') === body),
  });
  return found && normalizeComment(found.data);
}

export const queueDelete = defineAction<CommentDelete, Threads>('comment.delete', {
  change: (threads, about) => inThread(threads, about, (thread) => withoutComment(thread, about.commentId)),
  strategy: 'toggle',
  dedupeKey: ({ commentId }) => keyOf(commentId),
  keepsRefused: true,
  async send({ commentId, draft, since }, isCurrent) {
    const known = draft ? (madeId(draft.clientId) ?? (since && (await findSaid(draft, since))?.id)) : commentId;
    // Sent once more, it gives the id of what has arrived.
    const id = known || (await sendDraft(draft!))?.id;
    if (id === undefined) return;
    stopOthers(isCurrent);
    await deleteAt(commentPath(id));
  },
});

const isDeleted = ({ clientId }: CommentDraft) =>
  queueDelete.waiting().some(({ payload }) => payload.commentId === clientId);

const withDraft = (threads: Threads, draft: CommentDraft, entry: OutboxEntry<CommentDraft>) =>
  inThread(threads, draft, (thread) => withComment(thread, makeOptimisticComment(draft, entry)));

const defineCreate = (kind: string) =>
  defineAction<CommentCreate, Threads, Comment | null>(kind, {
    change: withDraft,
    refused: withDraft,
    reconcile: (threads, comment, draft) =>
      comment ? inThread(threads, draft, (thread) => withPublished(thread, draft.clientId, comment)) : threads,
    dedupeKey: ({ clientId }) => keyOf(clientId),
    keepsRefused: true,
    find: findSaid,
    async send(draft) {
      try {
        return await sendDraft(draft);
      } catch (error) {
        // The delete that follows makes sure that nothing has arrived.
        if (isDeleted(draft)) return null;
        throw error;
      }
    },
  });

export const queueComment = defineCreate('comment.create');
export const queueReply = defineCreate('comment.reply');

interface CommentLike extends CommentTarget, Toggle {
  commentId: string;
}

export const queueLike = defineAction<CommentLike, Threads, Comment>('comment.like', {
  change: (threads, { commentId, desired, ...target }) =>
    inThread(threads, target, (thread) =>
      changeComment(thread, commentId, (comment) =>
        comment.likedByMe === desired
          ? comment
          : { ...comment, likedByMe: desired, likeCount: Math.max(0, comment.likeCount + (desired ? 1 : -1)) },
      ),
    ),
  reconcile: (threads, { likedByMe, likeCount }, { commentId, ...target }) =>
    inThread(threads, target, (thread) =>
      changeComment(thread, commentId, (comment) => ({ ...comment, likedByMe, likeCount })),
    ),
  strategy: 'toggle',
  dedupeKey: ({ commentId }) => `comment.like:${commentId}`,
  async send({ commentId, desired }) {
    const path = `${commentPath(commentId)}like/`;
    return normalizeComment((desired ? await client.post<object>(path) : await client.delete<object>(path)).data);
  },
});
