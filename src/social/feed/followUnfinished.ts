import { client } from '@/core/client';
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

/** Looks a few times whether what a post shows is ready. Gives what to call with the cards of the feed. */
export function followUnfinished(copy: Copy, isCurrent: () => boolean) {
  const followed = new Set<string>();

  const follow = async (id: string, waits: readonly number[]) => {
    for (const [index, wait] of waits.entries()) {
      await new Promise((resolve) => setTimeout(resolve, wait));
      if (!isCurrent()) return;
      try {
        const find = (answer: unknown) => cardsOf(answer).find((card) => card.id === id);
        const page = await copy.read(
          { name: `rest of ${id}`, ask: async () => (await client.get<unknown>(FEED_PATH)).data },
          (feed, answer) => replaceCard(feed, id, find(answer)),
        );
        copy.show();
        const card = find(page);
        if (!card || waitsOf(card).length <= index) return;
      } catch {
        // The next look may reach the server.
      }
    }
  };

  return (cards: readonly ActivityPostCard[]): void => {
    for (const card of cards) {
      const waits = waitsOf(card);
      if (waits.length === 0 || followed.has(card.id)) continue;
      followed.add(card.id);
      void follow(card.id, waits);
    }
  };
}
