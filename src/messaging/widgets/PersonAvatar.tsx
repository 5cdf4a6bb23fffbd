/*
 * Draws a person's picture and, while they are active, hangs a dot on the lower right corner of
 * the wrapping View. Without a person or a username, the picture is labelled "User".
 */
import { StyleSheet, View } from 'react-native';

import { color, radius } from '@/shell/theme';
import { CachedAvatar } from '@/shell/widgets/pictures/CachedAvatar';

import type { MessageUserRef } from '../messages/records';

interface PersonAvatarProps {
  person: MessageUserRef | null;
  size: number;
  isActive?: boolean;
}

/** The other one of a conversation, with a green dot while they have the app open. */
export const PersonAvatar = ({ person, size, isActive }: PersonAvatarProps) => (
  <View>
    <CachedAvatar uri={person?.avatarUrl} size={size} label={person?.username || 'User'} />
    {isActive && <View role="img" aria-label="Online" style={styles.dot} />}
  </View>
);

/**
 * The dot reaches this far past the corner. Its box is 10 + 2 * 2 = 14 wide, and the border leaves
 * 10 of that green.
 */
const RING = 2;

const styles = StyleSheet.create({
  dot: {
    position: 'absolute',
    right: -RING,
    bottom: -RING,
    width: 10 + 2 * RING,
    height: 10 + 2 * RING,
    borderWidth: RING,
    borderColor: color.ground,
    borderRadius: radius.pill,
    backgroundColor: color.good,
  },
});
