import { StyleSheet } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import type { MessageRecord } from '../../messages/records';
import type { MessageRowActions } from '../rowActions';
import { Attachment } from './Attachment';
import { BubbleTap } from './BubbleTap';
import { Quote } from './Quote';
import { ReactionBadge } from './ReactionBadge';
import { SharedExercise } from './SharedExercise';

interface MessageBubbleProps {
  message: MessageRecord;
  isOwn: boolean;
  activeVoiceId: string | null;
  actions: MessageRowActions;
}

/** Photos alone need no bubble around them. */
const isBare = ({ attachments, body, replyTo, sharedExercise }: MessageRecord) =>
  attachments.length > 0 && attachments.every(({ type }) => type === 'image') && !body && !replyTo && !sharedExercise;

export function MessageBubble({ message, isOwn, activeVoiceId, actions }: MessageBubbleProps) {
  const { id, attachments, body, reactions, replyTo, sharedExercise } = message;
  return (
    <BubbleTap
      onTap={() => actions.toggleTime(id)}
      style={isBare(message) ? styles.bare : [styles.bubble, isOwn ? styles.own : styles.other]}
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

const styles = StyleSheet.create({
  bare: { flexShrink: 1, gap: 2 },
  bubble: {
    flexShrink: 1,
    minHeight: 40,
    paddingVertical: space.s,
    paddingHorizontal: space.m,
    borderWidth: 1,
    borderRadius: radius.card,
  },
  own: { borderColor: color.accentLine, backgroundColor: color.accentGround },
  other: { borderColor: color.outline, backgroundColor: color.raised },
});
