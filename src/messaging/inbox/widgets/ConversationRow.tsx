/*
 * Draws one conversation as a touchable row: avatar, username and age, then a line of text with
 * the unread badge beside it. The record comes in through the props, while the connection, typing
 * and the passing minutes come from hooks. So a row can change by itself even where `memo` finds
 * its props unchanged.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { useIsOnline } from '@/core/connectivity';
import { formatRelative } from '@/core/format';
import { space } from '@/shell/theme';
import { useEachMinute } from '@/shell/useEachMinute';
import { AppText } from '@/shell/widgets/AppText';
import { Badge } from '@/shell/widgets/signs/Badge';
import { Touchable } from '@/shell/widgets/Touchable';

import type { ConversationRecord } from '../../messages/records';
import { useIsOtherTyping } from '../../useIsOtherTyping';
import { PersonAvatar } from '../../widgets/PersonAvatar';
import { preview } from '../preview';

interface ConversationRowProps {
  conversation: ConversationRecord;
  /**
   * Should keep its identity between renders: `memo` compares it, and a new function would draw
   * the row again.
   */
  onPress(conversation: ConversationRecord): void;
}

export const ConversationRow = memo(function ConversationRow({ conversation, onPress }: ConversationRowProps) {
  // `otherOnline` is what was last heard of the other person, so the avatar counts as active only
  // while this device is online too.
  const isOnline = useIsOnline();
  const isTyping = useIsOtherTyping(conversation.id);
  const { lastMessage, otherOnline, otherParticipant, unreadCount, updatedAt } = conversation;
  const isUnread = unreadCount > 0;
  // False without a last message. Typing ranks above failure and failure above unread: with 3
  // unread and a failed last message the text is in 'warn' and begins with 'Not sent · ', but
  // while the other types it is just 'typing…'.
  const isFailed = lastMessage?.deliveryStatus === 'failed';
  // `||` rather than `??`, so that an empty `createdAt` falls back to `updatedAt` as well.
  const age = useEachMinute(() => formatRelative(lastMessage?.createdAt || updatedAt));
  return (
    <Touchable role="link" onPress={() => onPress(conversation)} style={styles.row}>
      <PersonAvatar person={otherParticipant} size={52} isActive={isOnline && otherOnline} />
      <View style={styles.texts}>
        <View style={styles.line}>
          <AppText type="bodyStrong" numberOfLines={1} style={[styles.wide, isUnread && styles.bold]}>
            {`@${otherParticipant?.username || 'unknown'}`}
          </AppText>
          <AppText type="caption" color={isUnread ? 'text' : 'muted'}>
            {age}
          </AppText>
        </View>
        <View style={styles.line}>
          <AppText
            type="small"
            color={isTyping ? 'accent' : isFailed ? 'warn' : isUnread ? 'text' : 'muted'}
            numberOfLines={1}
            style={styles.wide}
          >
            {isTyping ? 'typing…' : `${isFailed ? 'Not sent · ' : ''}${preview(conversation)}`}
          </AppText>
          {isUnread && (
            <View role="img" aria-label={`${unreadCount} unread`}>
              <Badge count={unreadCount} color="bad" />
            </View>
          )}
        </View>
      </View>
    </Touchable>
  );
});

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: 72,
    paddingVertical: space.s,
    paddingHorizontal: space.l,
  },
  texts: { flex: 1, gap: 2 },
  line: { flexDirection: 'row', alignItems: 'center', gap: space.s, minHeight: 20 },
  wide: { flex: 1 },
  bold: { fontWeight: '700' },
});
