import { createKeptDrafts } from '@/shell/keptDrafts';

import type { Comment } from './records';

/** What somebody is writing. */
export interface CommentInput {
  text: string;
  /** For a reply, the comment that it answers. */
  replyTo: Comment | null;
}

export const keptInputs = createKeptDrafts<CommentInput>('commentDrafts.v1');
