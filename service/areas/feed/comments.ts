import type { Data } from '../../data';
import { defineTable } from '../../table';

export interface Comment {
  id: string;
  targetType: 'exercise' | 'run_post';
  targetId: string;
  authorId: number;
  body: string;
  createdAt: string;
}

export const comments = defineTable<Comment>('comments', String);

export const commentsOn = (data: Data, targetType: Comment['targetType'], targetId: string) =>
  data.table(comments).filter((comment) => comment.targetType === targetType && comment.targetId === targetId);
