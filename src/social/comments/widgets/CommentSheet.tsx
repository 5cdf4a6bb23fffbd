import { useState } from 'react';

import { lateComponent } from '@/shell/lateComponent';

import { noInput, type CommentSheetProps } from './CommentSheet.types';

const OpenCommentSheet = lateComponent(() => import('./OpenCommentSheet').then((file) => file.OpenCommentSheet));

/** Where comments are read and written, whatever they are about. */
export const CommentSheet = (sheet: CommentSheetProps) => (
  // What was written about one thing is not meant for the next.
  <SheetOfOne key={`${sheet.targetType} ${sheet.targetId}`} {...sheet} />
);

function SheetOfOne({ visible, ...sheet }: CommentSheetProps) {
  const [input, setInput] = useState(noInput);
  return visible && sheet.targetId !== '' ? <OpenCommentSheet {...sheet} input={input} onInput={setInput} /> : null;
}
