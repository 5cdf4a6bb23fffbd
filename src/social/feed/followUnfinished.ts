import { client } from '@/core/api/client';
import type { createEditedCopy } from '@/core/edits/editedCopy';

import { FEED_PATH } from './actions/sending';
import { cardsOf, replaceCard, type Feed } from './feed';
import type { ActivityPostCard } from './records';

/** The server draws the picture of a run's way, and makes streams of a video, after it has published the post. */
const PICTURE_WAITS_MS = [1500, 3500, 7000];
const VIDEO_WAITS_MS = [...PICTURE_WAITS_MS, 15_000, 30_000, 60_000];

function waitsOf({ mapPreview, media, pending }: ActivityPostCard): readonly number[] {
  if (pending) return [];
  if (media.some(({ type, status }) => type === 'video' && !['ready', 'failed'].includes(status))) {
    return VIDEO_WAITS_MS;
  }
  return mapPreview?.status === 'pending' ? PICTURE_WAITS_MS : [];
}

type Copy = Pick<ReturnType<typeof createEditedCopy<Feed>>, 'read' | 'show'>;

/** Looks a few times whether what posts show is ready. Gives what to call with the cards of the feed at each change. */
export function followUnfinished(copy: Copy, isCurrent: () => boolean) {
  /** How often each post was looked for. */
  const looks = new Map<string, number>();
  const nextWait = (card: ActivityPostCard) => waitsOf(card)[looks.get(card.id) ?? 0];
  let isWaiting = false;

  const look = async (posts: readonly ActivityPostCard[]) => {
    isWaiting = false;
    if (!isCurrent()) return;
    for (const { id } of posts) looks.set(id, (looks.get(id) ?? 0) + 1);
    try {
      const ask = async () => (await client.get<unknown>(FEED_PATH)).data;
      await copy.read({ name: 'unfinished posts', ask }, (feed, answer) => {
        const answered = new Map(cardsOf(answer).map((card) => [card.id, card]));
        // Further down the feed nobody waits for them.
        for (const { id } of posts) if (!answered.has(id)) looks.set(id, Infinity);
        return posts.reduce((shown, { id }) => replaceCard(shown, id, answered.get(id)), feed);
      });
    } catch {
      // The next look may reach the server.
    }
    copy.show();
  };

  return (cards: readonly ActivityPostCard[]): void => {
    if (isWaiting) return;
    const unfinished = cards.filter((card) => nextWait(card) !== undefined);
    if (unfinished.length === 0) return;
    isWaiting = true;
    setTimeout(() => void look(unfinished), Math.min(...unfinished.map((card) => nextWait(card)!)));
  };
}
