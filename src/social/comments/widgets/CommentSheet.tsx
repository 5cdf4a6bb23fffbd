export interface CommentSheetProps {
  /** Each change to true is a new opening. */
  visible: boolean;
  targetType: 'exercise' | 'run_post';
  targetId: string;
  title?: string;
  /** What the caller knows, replies included. */
  initialCount?: number;
  /** A comment to bring into view, once for each opening. */
  focusCommentId?: string | null;
  onClose(): void;
  /** Gets the count that the sheet shows, each time it changes. */
  onCountChange?(count: number): void;
}

export function CommentSheet(_: CommentSheetProps) {
  return null;
}
