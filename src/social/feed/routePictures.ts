import { client } from '@/core/client';
import type { createEditedCopy } from '@/core/edits/editedCopy';
import { onActionDone } from '@/core/queue/state';

import { queueRunShare, queueRunShareWithMedia } from './actions/runShares';
import { replaceCard, type Feed, type FeedPage } from './feed';
import type { ActivityPostCard } from './records';

/** The server draws the picture of a run's way after it has published the run. */
const WAITS_MS = [1500, 3500, 7000];

const isPending = (card: ActivityPostCard | null | undefined) => card?.mapPreview?.status === 'pending';

/** Looks a few times whether the picture of a run that was just shared is there. */
async function pollMapPreview(
  { id }: ActivityPostCard,
  copy: Pick<ReturnType<typeof createEditedCopy<Feed>>, 'read' | 'show'>,
  isCurrent: () => boolean,
): Promise<void> {
  for (const wait of WAITS_MS) {
    await new Promise((resolve) => setTimeout(resolve, wait));
    if (!isCurrent()) return;
    try {
      const ask = async () => (await client.get<FeedPage>('/api/running/feed/')).data;
      const find = (page: FeedPage) => page.results?.find((card) => card.id === id);
      const page = await copy.read({ name: `route picture ${id}`, ask }, (feed, answer) =>
        replaceCard(feed, id, find(answer)),
      );
      copy.show();
      if (!isPending(find(page))) return;
    } catch {
      // The next look may reach the server.
    }
  }
}

export function followRoutePictures(copy: Parameters<typeof pollMapPreview>[1], isCurrent: () => boolean): void {
  const stop = onActionDone(({ kind }, result) => {
    if (!isCurrent()) return stop();
    const isShare = kind === queueRunShare.kind || kind === queueRunShareWithMedia.kind;
    const card = result as ActivityPostCard | null;
    if (isShare && card && isPending(card)) void pollMapPreview(card, copy, isCurrent);
  });
}
