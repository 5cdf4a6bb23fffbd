import { lateComponent } from '@/shell/lateComponent';

import type { OpenCommentSheetProps } from './OpenCommentSheet';

export interface CommentSheetProps extends OpenCommentSheetProps {
  /** Each change to true is a new opening. */
  visible: boolean;
}

const OpenCommentSheet = lateComponent(() => import('./OpenCommentSheet').then((file) => file.OpenCommentSheet));

/** Where comments are read and written, whatever they are about. */
export const CommentSheet = ({ visible, ...sheet }: CommentSheetProps) =>
  visible && sheet.targetId !== '' ? (
    <OpenCommentSheet key={`${sheet.targetType} ${sheet.targetId}`} {...sheet} />
  ) : null;
