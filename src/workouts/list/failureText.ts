import { isUnanswered } from '@/core/api/apiRequest';
import { reasonOf } from '@/core/api/apiError';

/** What failed, and that it was for want of reception. */
export const failureText = (text: string, error: unknown): string =>
  isUnanswered(error) ? `${text}. ${reasonOf(error)}` : text;
