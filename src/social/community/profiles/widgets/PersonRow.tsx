/*
 * Shows one person of a list: a link with picture, name and follower count, and beside it the
 * follow button. The button stands outside the link, so that following somebody doesn't open their
 * page. The viewer's own row gets a chevron instead.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { counted, countOf } from '@/core/format';
import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { CachedAvatar } from '@/shell/widgets/pictures/CachedAvatar';
import { Icon } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

import type { UserSummary } from '../records';
import { FollowButton } from './FollowButton';

export interface PersonRowProps {
  person: UserSummary;
  avatarSize: number;
  /** The server is being told of a follow. */
  isBusy: boolean;
  /**
   * Both callbacks receive the person, so a list can hand the same two functions to all its rows.
   */
  onPress(person: UserSummary): void;
  onFollow(person: UserSummary): void;
}

/**
 * Memo compares the props by identity. A row is spared a render only while its person object and
 * both callbacks stay the same.
 */
export const PersonRow = memo(function PersonRow({ person, avatarSize, isBusy, onPress, onFollow }: PersonRowProps) {
  const { username, displayName, avatarUrl, followersCount, followState, isMe } = person;
  return (
    <View style={styles.row}>
      <Touchable role="link" onPress={() => onPress(person)} style={styles.person}>
        <CachedAvatar uri={avatarUrl} size={avatarSize} label={username} />
        <View style={styles.texts}>
          <AppText type="bodyStrong" numberOfLines={1}>
            {displayName || username}
          </AppText>
          <AppText type="caption" color="muted" numberOfLines={1}>
            {`@${username} · ${countOf(followersCount, 'follower', counted)}`}
          </AppText>
        </View>
      </Touchable>
      {isMe ? (
        <Icon name="chevron-right" size={size.iconMedium} color="muted" />
      ) : (
        <FollowButton followState={followState} username={username} busy={isBusy} onPress={() => onFollow(person)} />
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, paddingHorizontal: space.l },
  person: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 64 },
  texts: { flex: 1 },
});
