import { client } from '@/core/api/client';
import { defineAction } from '@/core/queue/defineAction';
import { isGivenUp } from '@/core/queue/rules';

import { changeCard, replaceCard, type Feed } from '../feed';
import { normalizePost, type ActivityPostCard } from '../records';
import { postPath } from './sending';

interface PostLike {
  postId: string;
  desired: boolean;
  baseline: boolean;
}

export const queueLike = defineAction<PostLike, Feed, ActivityPostCard>('post.like', {
  change: (feed, { postId, desired }) =>
    changeCard(feed, postId, (card) =>
      card.likedByMe === desired
        ? card
        : { ...card, likedByMe: desired, likeCount: Math.max(0, card.likeCount + (desired ? 1 : -1)) },
    ),
  reconcile: (feed, card, { postId }) => replaceCard(feed, postId, card),
  strategy: 'toggle',
  dedupeKey: ({ postId }) => `post.like:${postId}`,
  async send({ postId, desired }) {
    const path = `${postPath(postId)}like/`;
    return normalizePost((desired ? await client.post<unknown>(path) : await client.delete<unknown>(path)).data);
  },
});

export const sendCaption = async (postId: string, caption: string): Promise<ActivityPostCard> =>
  normalizePost((await client.patch<unknown>(`${postPath(postId)}caption/`, { caption })).data);

export const queueCaption = defineAction<{ postId: string; caption: string }, Feed, ActivityPostCard>(
  'post.edit_caption',
  {
    change: (feed, { postId, caption }, entry) =>
      isGivenUp(entry) ? feed : changeCard(feed, postId, (card) => ({ ...card, caption })),
    reconcile: (feed, card, { postId }) => replaceCard(feed, postId, card),
    strategy: 'replace',
    dedupeKey: ({ postId }) => `post.caption:${postId}`,
    keepsRefused: true,
    send: ({ postId, caption }) => sendCaption(postId, caption),
  },
);
