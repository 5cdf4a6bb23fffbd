import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface RowGesturesProps {
  /** Own messages are pulled to the left, the others to the right. */
  isOwn: boolean;
  /** A finger has rested on the message; the second button of a mouse and the menu key do the same. */
  onHold(): void;
  /** The message was pulled aside and let go. */
  onReply(): void;
  /** As wide as the list: a short message is pulled from beside it as well. */
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

export const HOLD_MS = 220;
/** The message goes half as far as the finger. */
export const FRICTION = 2;
/** So far the message has to be when it is let go, and so far it can go. */
export const REPLY_PX = 40;
export const FARTHEST_PX = 56;
