import { isGivenUp } from '@/core/queue/rules';
import { useSocialOutbox } from '@/core/queue/state';
import type { OutboxEntry } from '@/core/queue/records';
import { FailedNotice } from '@/shell/widgets/waiting/FailedNotice';

import { queueCaption } from '../actions/postChanges';
import { queueUnshare } from '../actions/runShares';
import { queueDelete } from '../actions/textPosts';
import type { ActivityPostCard } from '../records';

/** What was to be done to the post, in words; undefined for what concerns another one. */
function changeOf({ id, clientId, runId }: ActivityPostCard, { kind, payload }: OutboxEntry): string | undefined {
  if (kind === queueCaption.kind) {
    const { postId, caption } = payload as Parameters<typeof queueCaption>[0];
    return postId === id ? `The caption “${caption}” isn’t saved.` : undefined;
  }
  if (kind === queueDelete.kind) {
    const { postId } = payload as Parameters<typeof queueDelete>[0];
    return postId === id || postId === clientId ? 'This post isn’t deleted.' : undefined;
  }
  const isOfRun = kind === queueUnshare.kind && (payload as { runId: string }).runId === String(runId);
  return isOfRun ? 'This post isn’t removed.' : undefined;
}

/** Stands on an own post: a new caption or a deletion that the server didn't take. */
export function RefusedChanges({ post }: { post: ActivityPostCard }) {
  const entries = useSocialOutbox((store) => store.entries);
  const latest = entries.findLast((entry) => isGivenUp(entry) && changeOf(post, entry) !== undefined);
  if (!latest) return null;
  const keepLabel = latest.kind === queueCaption.kind ? undefined : 'Keep post';
  return <FailedNotice text={changeOf(post, latest)!} entry={latest} keepLabel={keepLabel} />;
}
