import { CommentSheet } from '@/social/comments/widgets/CommentSheet';

import type { MediaFeedItem } from '../records';
import { useFeedStore } from '../store';

interface ClipCommentsProps {
  clip: MediaFeedItem;
  onClose(): void;
}

/** What people say about a clip; the feed follows its count. Mount it only while it is open. */
export const ClipComments = ({ clip, onClose }: ClipCommentsProps) => (
  <CommentSheet
    visible
    targetType={clip.feedKind === 'run_post' ? 'run_post' : 'exercise'}
    targetId={clip.id}
    title={clip.name}
    initialCount={clip.commentCount}
    onClose={onClose}
    onCountChange={(count) => useFeedStore.getState().setCommentCount(clip, count)}
  />
);
