/*
 * Draws one notification as a row to tap, for the full list and, more tightly, for the preview.
 * Unread ones differ by ground, border, weight and a dot with a label. The row holds no read state
 * of its own: a tap hands the notification to `onPress`, and the row changes when the store passes
 * a new object.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { useEachMinute } from '@/shell/useEachMinute';
import { AppText } from '@/shell/widgets/AppText';
import { CachedAvatar } from '@/shell/widgets/pictures/CachedAvatar';
import { Touchable } from '@/shell/widgets/Touchable';

import { notificationTimeAgo } from '../notificationTimeAgo';
import type { NotificationItem } from '../records';

export interface NotificationRowProps {
  notification: NotificationItem;
  /**
   * Gets the notification itself, so one function can serve all rows; a new closure for each row
   * would defeat the `memo` below.
   */
  onPress(notification: NotificationItem): void;
  /** Shorter, where a few of them stand beside other things. */
  compact?: boolean;
}

/**
 * `memo` compares props by identity. This works because `withRead` copies the items it changes and
 * leaves the others as they are; an item changed in place would not be redrawn.
 */
export const NotificationRow = memo(function NotificationRow({ notification, onPress, compact }: NotificationRowProps) {
  const { actor, title, body, isRead, createdAt } = notification;
  // The age depends on the clock and not on a prop, so it needs a trigger of its own.
  const age = useEachMinute(() => notificationTimeAgo(createdAt));
  return (
    <Touchable role="button" onPress={() => onPress(notification)} style={[styles.row, !isRead && styles.unread]}>
      <CachedAvatar uri={actor?.avatarUrl} size={compact ? 38 : 44} label={actor?.username || 'Kavel'} />
      <View style={styles.texts}>
        <AppText
          type={isRead ? 'body' : 'bodyStrong'}
          color={isRead ? 'soft' : 'text'}
          numberOfLines={compact ? 2 : 3}
          style={!isRead && styles.bold}
        >
          {title}
        </AppText>
        {body !== '' && (
          <AppText type="small" color={isRead ? 'muted' : 'soft'} numberOfLines={compact ? 1 : 2}>
            {body}
          </AppText>
        )}
      </View>
      <View style={styles.end}>
        {!isRead && <View role="img" aria-label="Unread" style={styles.dot} />}
        <AppText type="caption" color={isRead ? 'muted' : 'soft'}>
          {age}
        </AppText>
      </View>
    </Touchable>
  );
});

/**
 * Each row has a border of width 1, transparent once read, so that reading it does not shift the
 * layout. The `33` appended to `color.bad` is a hexadecimal alpha, 51 of 255 or 20 percent, and
 * needs that colour to be written with six hex digits.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: 64,
    marginBottom: space.xs,
    paddingVertical: space.s,
    paddingHorizontal: space.s,
    borderWidth: 1,
    borderColor: color.transparent,
    borderRadius: radius.inner,
  },
  unread: { borderColor: `${color.bad}33`, backgroundColor: color.badGround },
  texts: { flex: 1, gap: 2 },
  bold: { fontWeight: '700' },
  end: { alignItems: 'flex-end', gap: 6, minWidth: 28 },
  dot: { width: 8, height: 8, borderRadius: radius.pill, backgroundColor: color.bad },
});
