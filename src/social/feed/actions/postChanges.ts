import { client } from '@/core/api/client';
import { isGone } from '@/core/api/deleteAt';
import { defineAction } from '@/core/queue/defineAction';

import { changeCard, replaceCard, withoutCards, type Feed } from '../feed';
import { normalizePost, type ActivityPostCard } from '../records';
import { postPath } from './sending';

interface PostLike {
  postId: string;
  desired: boolean;
  baseline: boolean;
}

/** Null when the post was deleted meanwhile. */
async function unlessGone(send: () => Promise<ActivityPostCard>): Promise<ActivityPostCard | null> {
  try {
    return await send();
  } catch (error) {
    if (isGone(error)) return null;
    throw error;
  }
}

const withAnswer = (feed: Feed, card: ActivityPostCard | null, { postId }: { postId: string }): Feed =>
  card ? replaceCard(feed, postId, card) : withoutCards(feed, ({ id }) => id === postId);

export const queueLike = defineAction<PostLike, Feed, ActivityPostCard | null>('post.like', {
  change: (feed, { postId, desired }) =>
    changeCard(feed, postId, (card) =>
      card.likedByMe === desired
        ? card
        : { ...card, likedByMe: desired, likeCount: Math.max(0, card.likeCount + (desired ? 1 : -1)) },
    ),
  reconcile: withAnswer,
  strategy: 'toggle',
  dedupeKey: ({ postId }) => `post.like:${postId}`,
  send({ postId, desired }) {
    const path = `${postPath(postId)}like/`;
    return unlessGone(async () => normalizePost((await (desired ? client.post(path) : client.delete(path))).data));
  },
});

export const sendCaption = async (postId: string, caption: string): Promise<ActivityPostCard> =>
  normalizePost((await client.patch<unknown>(`${postPath(postId)}caption/`, { caption })).data);

export const queueCaption = defineAction<{ postId: string; caption: string }, Feed, ActivityPostCard | null>(
  'post.edit_caption',
  {
    change: (feed, { postId, caption }) => changeCard(feed, postId, (card) => ({ ...card, caption })),
    reconcile: withAnswer,
    strategy: 'replace',
    dedupeKey: ({ postId }) => `post.caption:${postId}`,
    keepsRefused: true,
    send: ({ postId, caption }) => unlessGone(() => sendCaption(postId, caption)),
  },
);
