/*
 * Builds the rows of a clip's sheet from the clip and the state of its player, and passes each
 * press on to a callback. It keeps nothing itself: the sound row names what a press will do, the
 * speed row what is set now.
 */
import { ActionsSheet, type SheetAction } from '@/shell/widgets/layers/ActionsSheet';

import type { MediaFeedItem } from '../records';

export interface ClipOptionsProps {
  clip: MediaFeedItem;
  isMuted: boolean;
  speed: number;
  onFollow(): void;
  onOpenProfile(): void;
  onToggleMuted(): void;
  /**
   * Its row has `staysOpen`, so it can be pressed several times in a row; the label changes when
   * the owner passes in the new `speed`.
   */
  onSpeed(): void;
  onClose(): void;
}

/**
 * A list, so that the caller can spread it: empty for a clip without an author or of one's own,
 * which leaves the row out. All three rows share one `onPress`, so what a press does is decided by
 * its owner, not here.
 */
function followAction({ createdByProfile: author }: MediaFeedItem, onPress: () => void): SheetAction[] {
  if (!author || author.isMe) return [];
  const { username, followState } = author;
  if (followState === 'following') return [{ label: `Unfollow @${username}`, icon: 'account-minus', onPress }];
  if (followState === 'requested') return [{ label: `Cancel request to @${username}`, icon: 'account-minus', onPress }];
  return [{ label: `Follow @${username}`, icon: 'account-plus', onPress }];
}

/** What a long press on a clip offers. Mount it only while it is open. */
export const ClipOptions = ({ clip, isMuted, speed, onClose, ...on }: ClipOptionsProps) => (
  <ActionsSheet
    title={`@${clip.createdByProfile?.username || 'unknown'} · ${clip.name}`}
    onClose={onClose}
    actions={[
      ...followAction(clip, on.onFollow),
      { label: 'View profile', icon: 'account', onPress: on.onOpenProfile },
      { label: isMuted ? 'Unmute' : 'Mute', icon: isMuted ? 'volume-high' : 'volume-off', onPress: on.onToggleMuted },
      { label: `Playback speed: ${speed}×`, icon: 'speedometer', onPress: on.onSpeed, staysOpen: true },
      { label: 'Cancel', icon: 'close', onPress: () => {} },
    ]}
  />
);
