import { client } from '@/core/api/client';
import type { OutboxEntry } from '@/core/queue/records';
import { discardOutboxMedia } from '@/core/queue/stagedMedia';
import { onActionDone, waitingActions } from '@/core/queue/state';

import type { ShareAttachment } from '@/shell/posting/attachments';
import { normalizePost, type ActivityPostCard } from '../records';

export const FEED_PATH = '/api/running/feed/';
export const postPath = (postId: string | number) => `/api/running/posts/${encodeURIComponent(postId)}/`;

/** Sends what makes a post public, and gives its card. */
export const publishBy = async (path: string, body?: object): Promise<ActivityPostCard> =>
  normalizePost((await client.post<{ post: unknown }>(path, body)).data.post);

export const publish = (postId: string | number) => publishBy(`${postPath(postId)}publish/`);

export interface PostCreate {
  clientId: string;
  caption: string;
  earlier?: readonly string[];
  since?: number;
  runId?: string;
  attachments?: readonly ShareAttachment[];
}

/** What waits to make the post of that name on the phone; more than one when it was edited on its way. */
export const waitingCreates = (clientId: string): readonly OutboxEntry<PostCreate>[] =>
  waitingActions().filter(
    (entry): entry is OutboxEntry<PostCreate> =>
      entry.kind !== 'post.delete' && Object(entry.payload).clientId === clientId,
  );

/** The device notes only after the answer that a post is done, and would need its photos once more until then. */
const KEPT_AFTER_SENDING_MS = 10_000;

/** Deletes the staged photos of posts once the server has them. */
export function discardMediaAfter(kind: string): void {
  onActionDone((entry) => {
    if (entry.kind !== kind) return;
    const { clientId } = entry.payload as { clientId: string };
    setTimeout(() => void discardOutboxMedia(clientId), KEPT_AFTER_SENDING_MS);
  });
}
