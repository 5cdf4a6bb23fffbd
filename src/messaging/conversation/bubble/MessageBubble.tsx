/*
 * Draws one message as a tappable bubble, with its quote, text, attachments, shared exercise and
 * reactions from top to bottom. What the message holds decides the frame: photos alone stand bare,
 * and photos with a text or a quote get a bubble no wider than they are. A tap hands the message's
 * id to the row's actions, which also go on to each attachment.
 */
import { StyleSheet } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import type { MessageRecord } from '../../messages/records';
import type { MessageRowActions } from '../rowActions';
import { Attachment } from './Attachment';
import { BubbleTap } from './BubbleTap';
import { PHOTO_SIZE } from './Photo';
import { Quote } from './Quote';
import { ReactionBadge } from './ReactionBadge';
import { SharedExercise } from './SharedExercise';

interface MessageBubbleProps {
  message: MessageRecord;
  isOwn: boolean;
  activeVoiceId: string | null;
  actions: MessageRowActions;
}

export function MessageBubble({ message, isOwn, activeVoiceId, actions }: MessageBubbleProps) {
  const { id, attachments, body, reactions, replyTo, sharedExercise } = message;
  // The length has to be checked, as every() is true of an empty list and a plain text would pass
  // for photos.
  const hasOnlyPhotos = attachments.length > 0 && attachments.every(({ type }) => type === 'image') && !sharedExercise;
  const needsNoFrame = hasOnlyPhotos && !body && !replyTo;
  return (
    <BubbleTap
      onTap={() => actions.toggleTime(id)}
      label={message.deletedAt ? 'Deleted message' : undefined}
      style={
        needsNoFrame
          ? styles.photos
          : [styles.bubble, isOwn ? styles.own : styles.other, hasOnlyPhotos && styles.aroundPhotos]
      }
    >
      {replyTo && <Quote {...replyTo} />}
      {body !== '' && <AppText type={isOwn ? 'bodyStrong' : 'body'}>{body}</AppText>}
      {attachments.map((attachment, index) => (
        <Attachment key={index} messageId={id} {...{ attachment, activeVoiceId, actions }} />
      ))}
      {sharedExercise && <SharedExercise {...sharedExercise} />}
      {reactions.length > 0 && <ReactionBadge reactions={reactions} isOwn={isOwn} />}
    </BubbleTap>
  );
}

/**
 * The limit in aroundPhotos is the photo's 210 plus padding and a border of 1 on both sides, so a
 * photo keeps its full width inside the frame.
 */
const styles = StyleSheet.create({
  photos: { flexShrink: 1, gap: 2 },
  bubble: {
    flexShrink: 1,
    gap: space.xs,
    minHeight: 40,
    paddingVertical: space.s,
    paddingHorizontal: space.m,
    borderWidth: 1,
    borderRadius: radius.card,
  },
  // Words wrap where the photo ends.
  aroundPhotos: { maxWidth: PHOTO_SIZE + 2 * (space.m + 1) },
  own: { borderColor: color.accentLine, backgroundColor: color.accentGround },
  other: { borderColor: color.outline, backgroundColor: color.raised },
});
