import { ApiRequestError, isEndedBySession } from '@/core/api/client';
import { reasonOf } from '@/core/api/apiError';
import { isRefusedWith } from '@/core/api/apiRequest';
import { nameOf, type ShareAttachment } from '@/shell/posting/attachments';

/** By these the server says something about the file. Others are about the post, or about the server itself. */
const ABOUT_THE_FILE = [400, 413, 415, 422];

const beginOf = (file: ShareAttachment, place: number) => `${nameOf(file, place)}: `;

/** The queue keeps the words of a failure. They name the file that is to blame for it, by its place in the post. */
export function blaming(file: ShareAttachment, place: number, error: unknown): unknown {
  if (isEndedBySession(error)) return error;
  const words = beginOf(file, place) + reasonOf(error);
  if (!(error instanceof ApiRequestError)) return new Error(words, { cause: error });
  if (!isRefusedWith(error, ...ABOUT_THE_FILE)) return error;
  return new ApiRequestError(error.message, { status: error.response!.status, data: { detail: words } });
}

/** The file that the words of a failure name, so that the post can go without it. */
export const findRefused = (files: readonly ShareAttachment[], failure: string | null): ShareAttachment | undefined =>
  files.find((file, place) => failure?.startsWith(beginOf(file, place)));
