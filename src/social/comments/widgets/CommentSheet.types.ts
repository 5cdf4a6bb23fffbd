import type { Dispatch, SetStateAction } from 'react';

import type { Comment, CommentTarget } from '../records';

export interface CommentSheetProps extends CommentTarget {
  /** Each change to true is a new opening. */
  visible: boolean;
  title?: string;
  /** What the caller knows, replies included. */
  initialCount?: number;
  /** A comment to bring into view, once for each opening. */
  focusCommentId?: string | null;
  onClose(): void;
  /** Gets the count that the sheet shows, each time it changes. */
  onCountChange?(count: number): void;
}

/** What somebody is writing. */
export interface CommentInput {
  text: string;
  replyTo: Comment | null;
}

export interface OpenCommentSheetProps extends Omit<CommentSheetProps, 'visible'> {
  /** Stays while the sheet is closed. */
  input: CommentInput;
  onInput: Dispatch<SetStateAction<CommentInput>>;
}

export const noInput: CommentInput = { text: '', replyTo: null };
