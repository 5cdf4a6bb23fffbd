// Where the device keeps what somebody is writing for the feed.
import { getActiveViewerScope, type ViewerScope } from '@/core/session/viewer';
import { files } from '@/native/files';
import { keyValue } from '@/native/keyValue';

import type { ShareAttachment } from '../attachments/attachments';

/** What somebody is about to put on the feed. */
export interface PostDraft {
  caption: string;
  attachments: readonly ShareAttachment[];
  /** Of a run. */
  showMap: boolean;
  showSplits: boolean;
}

/** By what they are about: a run, or anything. */
export type Drafts = Readonly<Record<string, PostDraft>>;

interface KeptDrafts {
  viewer: ViewerScope;
  drafts: Drafts;
}

const KEY = 'postDrafts.v1';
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

/** What was picked, as far as it is still there. */
export async function findFiles(attachments: readonly ShareAttachment[]): Promise<ShareAttachment[]> {
  const found = await Promise.all(attachments.map(async (item) => (await files.info(copyOf(item))).exists));
  return attachments.filter((_, index) => found[index]).map((item) => ({ ...item, uri: copyOf(item) }));
}

export async function readDrafts(): Promise<KeptDrafts | null> {
  return JSON.parse((await keyValue.getItem(KEY)) ?? 'null') as KeptDrafts | null;
}

/** At once, as the page may be about to go. */
export function writeDrafts(drafts: Drafts): void {
  const text = JSON.stringify({ viewer: getActiveViewerScope(), drafts } satisfies KeptDrafts);
  keyValue.setItemAtOnce(KEY, text);
  // Other tabs, and a later visit of this one, read only this.
  keyValue.setItem(KEY, text).catch(() => {});
}

/** For the end of a session. The next person may have begun to write already when what is left of it is cleared away. */
export async function forgetDrafts(): Promise<void> {
  const kept = await readDrafts().catch(() => null);
  if (kept?.viewer === getActiveViewerScope()) return;
  await keyValue.removeItem(KEY);
  await files.delete(FOLDER);
}
