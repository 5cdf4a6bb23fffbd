import { client } from '@/core/client';
import { defineAction } from '@/core/queue/defineAction';
import { isGivenUp } from '@/core/queue/rules';

import { changeCard, replaceCard, type Feed } from '../feed';
import type { ActivityPostCard } from '../records';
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
    return (desired ? await client.post<ActivityPostCard>(path) : await client.delete<ActivityPostCard>(path)).data;
  },
});

export const queueCaption = defineAction<{ postId: string; caption: string }, Feed, ActivityPostCard>(
  'post.edit_caption',
  {
    change: (feed, { postId, caption }, entry) =>
      isGivenUp(entry) ? feed : changeCard(feed, postId, (card) => ({ ...card, caption })),
    reconcile: (feed, card, { postId }) => replaceCard(feed, postId, card),
    strategy: 'replace',
    dedupeKey: ({ postId }) => `post.caption:${postId}`,
    keepsRefused: true,
    send: async ({ postId, caption }) =>
      (await client.patch<ActivityPostCard>(`${postPath(postId)}caption/`, { caption })).data,
  },
);
