// Where the device keeps what somebody is writing for the feed.
import { files } from '@/native/files';

import type { ShareAttachment } from './attachments';
import { createKeptDrafts } from '../keptDrafts';

/** What somebody is about to put on the feed. */
export interface PostDraft {
  caption: string;
  attachments: readonly ShareAttachment[];
  /** Of a run. */
  showMap: boolean;
  showSplits: boolean;
}

export const keptPosts = createKeptDrafts<PostDraft>('postDrafts.v1');

const FOLDER = `${files.documentsFolder}post-drafts/`;

const copyOf = ({ id, filename, type }: ShareAttachment) =>
  FOLDER + id + (/.(\.\w+)$/.exec(filename ?? '')?.[1] ?? (type === 'video' ? '.mp4' : '.jpg'));

/** What a picker gives soon vanishes. A copy stands under its name once it is whole. Never rejects. */
export async function keepFile(item: ShareAttachment): Promise<void> {
  const copy = copyOf(item);
  if (item.uri === copy) return;
  try {
    await files.makeFolder(FOLDER);
    await files.copy(item.uri, `${copy}.part`);
    await files.move(`${copy}.part`, copy);
  } catch (error) {
    console.warn('This device could not keep a photo or video of an unfinished post', error);
  }
}

export const dropFile = (item: ShareAttachment): Promise<void> => files.delete(copyOf(item)).catch(() => {});

/** For a tab in which they weren't picked: what a picker gave goes with its own. */
export const fromCopies = (attachments: readonly ShareAttachment[]): Promise<ShareAttachment[]> =>
  Promise.all(attachments.map(async (item) => (await findFiles([item]))[0] ?? item));

/** What was picked, as far as it is still there. */
export async function findFiles(attachments: readonly ShareAttachment[]): Promise<ShareAttachment[]> {
  const found = await Promise.all(attachments.map(async (item) => (await files.info(copyOf(item))).exists));
  return attachments.filter((_, index) => found[index]).map((item) => ({ ...item, uri: copyOf(item) }));
}

/** For the end of a session. */
export async function forgetPosts(): Promise<void> {
  if (await keptPosts.forget()) await files.delete(FOLDER);
}
