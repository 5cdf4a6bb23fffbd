/*
 * Lays out one message between its neighbours: a divider above if one is due, then the bubble
 * within its gestures, then the time, delivery state and receipt below. The neighbours decide,
 * through `placeInTalk`, how close the row stands to the one above and whether it carries the
 * avatar. The row holds no state of its own; what the user does leaves through `actions`, and a
 * change comes back as new props.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { clockTime } from '@/core/format';
import { hapticImpact, hapticSelection } from '@/shell/haptics';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { CachedAvatar } from '@/shell/widgets/pictures/CachedAvatar';

import type { MessageRecord } from '../../messages/records';
import { MessageBubble } from '../bubble/MessageBubble';
import { placeInTalk } from '../placeInTalk';
import type { MessageRowActions } from '../rowActions';
import { DayDivider } from './DayDivider';
import { DeliveryLine } from './DeliveryLine';
import { DividerText } from './DividerText';
import { RowGestures } from './RowGestures';

export interface MessageRowProps {
  message: MessageRecord;
  /** The next older one. */
  previous?: MessageRecord;
  /** The next newer one. */
  next?: MessageRecord;
  isOwn: boolean;
  /** Only at the newest message, if it is an own one that has arrived. */
  receipt?: 'sent' | 'seen';
  isTimeShown: boolean;
  activeVoiceId: string | null;
  /**
   * `memo` compares props by identity, so the same object has to be passed again from draw to
   * draw. A fresh one each time would redraw the rows although nothing in them changed.
   */
  actions: MessageRowActions;
}

/** One message with all that stands above and below it. A conversation draws thousands: each element here counts. */
export const MessageRow = memo(function MessageRow(props: MessageRowProps) {
  const { message, previous, next, isOwn, receipt, isTimeShown, activeVoiceId, actions } = props;
  const { createdAt, sender } = message;
  // `previous` and `next` are therefore part of what the row looks like: a newer message arriving
  // below can take the avatar away from this one.
  const { divider, isGrouped, isLastOfRun } = placeInTalk(message, previous, next);
  // Someone else's message without the avatar is indented by `AVATAR + space.s`, just what the
  // picture and the gap after it take up, so the bubbles of a run stay in one line.
  const side = isOwn ? styles.own : isLastOfRun ? styles.other : [styles.other, styles.withoutAvatar];

  // `RowGestures` calls its handlers without arguments, so the message is bound here. The device
  // answers first, before the action changes the screen.
  const openMenu = () => {
    hapticImpact();
    actions.openMenu(message);
  };
  const reply = () => {
    hapticSelection();
    actions.reply(message);
  };
  return (
    <View style={[styles.row, isGrouped && styles.grouped]}>
      {divider === 'day' && <DayDivider time={createdAt} />}
      {divider === 'time' && <DividerText text={clockTime(createdAt)} />}
      <RowGestures
        isOwn={isOwn}
        onHold={openMenu}
        onReply={reply}
        style={[styles.line, side, message.reactions.length > 0 && styles.withReactions]}
      >
        {!isOwn && isLastOfRun && (
          <CachedAvatar uri={sender?.avatarUrl} label={sender?.username || 'User'} size={AVATAR} />
        )}
        <MessageBubble message={message} isOwn={isOwn} activeVoiceId={activeVoiceId} actions={actions} />
      </RowGestures>
      {isTimeShown && (
        <AppText
          type="caption"
          color="muted"
          align={isOwn ? 'right' : 'left'}
          style={[styles.below, !isOwn && styles.withoutAvatar]}
        >
          {clockTime(createdAt)}
        </AppText>
      )}
      {isOwn && <DeliveryLine message={message} onRetry={actions.retry} />}
      {receipt && (
        <AppText type="caption" color="muted" align="right" style={[styles.below, styles.receipt]}>
          {receipt === 'seen' && 'Seen'}
        </AppText>
      )}
    </View>
  );
});

const AVATAR = 28;

const styles = StyleSheet.create({
  row: { paddingTop: 9, paddingHorizontal: space.l },
  grouped: { paddingTop: 2 },
  line: { flexDirection: 'row', alignItems: 'flex-end', gap: space.s },
  own: { justifyContent: 'flex-end', paddingLeft: '12%' },
  other: { paddingRight: '12%' },
  withoutAvatar: { paddingLeft: AVATAR + space.s },
  withReactions: { marginBottom: 14 },
  below: { paddingTop: 4 },
  // As high empty as with its word, so that nothing moves when the message has been seen.
  receipt: { minHeight: 20 },
});
