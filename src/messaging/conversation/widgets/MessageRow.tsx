import { AppText } from '@/shell/widgets/AppText';

import type { MessageRecord } from '../../messages/records';
import type { MessageRowActions } from '../rowActions';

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
  actions: MessageRowActions;
}

export function MessageRow({ message }: MessageRowProps) {
  return <AppText>{message.body}</AppText>;
}
