/*
 * Draws who made a clip, a follow button and the clip's name. It keeps no state: the person and
 * the name both call `onOpen`, the button calls `onFollow`, and its label and look are worked out
 * from `followState`, so they change once a changed author is passed in.
 */
import { Pressable, StyleSheet, View } from 'react-native';

import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { CachedAvatar } from '@/shell/widgets/pictures/CachedAvatar';
import { PillButton, type PillLook } from '@/shell/widgets/buttons/PillButton';
import { Touchable } from '@/shell/widgets/Touchable';
import { isFollowed, type FollowState } from '@/social/follow';

import type { ClipAuthor as Author } from '../records';

/**
 * A state without an entry, such as `none`, gets "Follow" where the button is drawn.
 */
const labels: Partial<Record<FollowState, string>> = { following: 'Following', requested: 'Requested' };
const looks = {
  off: { ground: 'transparent', ink: 'accent', line: 'accent' },
  on: { ground: 'smoke', ink: 'soft', line: 'outline' },
} satisfies Record<string, PillLook>;

interface ClipAuthorProps {
  /**
   * Null draws "unknown" and no follow button. The person can still be pressed, so `onOpen` has to
   * cope without an author.
   */
  author: Author | null;
  /** What the clip shows. */
  name: string;
  onOpen(): void;
  onFollow(): void;
}

export const ClipAuthor = ({ author, name, onOpen, onFollow }: ClipAuthorProps) => (
  <>
    <View style={styles.row}>
      <Touchable
        role="button"
        aria-label={author?.username ? `Profile of ${author.username}` : 'Profile'}
        reach={(size.touch - AVATAR) / 2}
        onPress={onOpen}
        style={styles.person}
      >
        <CachedAvatar uri={author?.avatarUrl} size={AVATAR} label={author?.username || '?'} />
        <AppText type="bodyStrong" numberOfLines={1} style={styles.username}>
          {author?.username || 'unknown'}
        </AppText>
      </Touchable>
      {author && !author.isMe && (
        <PillButton
          label={labels[author.followState] ?? 'Follow'}
          look={isFollowed(author.followState) ? looks.on : looks.off}
          height={28}
          type="actionSmall"
          side={space.m}
          onPress={onFollow}
        />
      )}
    </View>
    {/* The button above speaks for both. */}
    <Pressable accessible={false} tabIndex={-1} onPress={onOpen}>
      <AppText type="head" numberOfLines={2}>
        {name}
      </AppText>
    </Pressable>
  </>
);

/**
 * Read only when the component renders, by which time the module has run to here. The `reach`
 * above adds half of what is missing to `size.touch` on each side.
 */
const AVATAR = 34;

/**
 * With `box-none` the empty part of the row lets touches through to what lies below. The person
 * and the name may shrink, so a long name is cut instead of pushing the button out.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s, pointerEvents: 'box-none' },
  person: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: space.s },
  username: { flexShrink: 1 },
});
