import { files } from '@/native/files';
import { tabs } from '@/native/tabs';

/** A photo or video of a queued post, as far as staging reads it. */
export interface StageableMedia {
  id: string;
  uri?: string;
  filename?: string | null;
  mimeType?: string | null;
  type?: string;
}

const TOPIC = 'outbox-media';
/** Staged in this run, by whichever tab. Their posts may not be in the queue yet. */
const inUse = new Set<string>();

const stagingFolder = () => `${files.documentsFolder}social-outbox/`;

function extensionOf({ filename, mimeType, type }: StageableMedia): string {
  // Anything else would be read as a part of the address.
  const ownExtension = /.(\.\w+)$/.exec(filename ?? '')?.[1];
  if (ownExtension) return ownExtension;
  const subtype = /^[^/]*\/([\w.+-]+)/.exec(mimeType ?? '')?.[1];
  if (subtype) return `.${subtype}`;
  return type === 'video' ? '.mp4' : '.jpg';
}

async function stage<Media extends StageableMedia>(folder: string, media: Media): Promise<Media> {
  if (!media.uri) return media;
  const target = `${folder}${media.id}${extensionOf(media)}`;
  try {
    await files.delete(target).catch(() => {});
    await files.copy(media.uri, target);
    return { ...media, uri: target };
  } catch (error) {
    console.warn('[outbox-media] staging failed; using original uri', error);
    return media;
  }
}

/**
 * Copies what a post will upload to a place where it stays until the post is sent: what a picker gives soon vanishes.
 * Call it before `enqueueAction`, with the `clientId` that the action's payload will carry.
 */
export async function stageOutboxMedia<Media extends StageableMedia>(
  clientId: string,
  attachments: readonly Media[],
): Promise<readonly Media[]> {
  if (!files.documentsFolder || attachments.length === 0) return attachments;
  inUse.add(clientId);
  tabs.tell(TOPIC, clientId);
  const folder = `${stagingFolder()}${clientId}/`;
  await files.makeFolder(folder).catch(() => {});
  const staged: Media[] = [];
  // Videos are large, and several copies at once would need the memory for all of them.
  for (const media of attachments) staged.push(await stage(folder, media));
  return staged;
}

/** For a post that the server has, has refused, or that was deleted before it was sent. Never rejects. */
export async function discardOutboxMedia(clientId: string): Promise<void> {
  inUse.delete(clientId);
  if (files.documentsFolder) await files.delete(`${stagingFolder()}${clientId}/`).catch(() => {});
}

/** For the tab that prunes: it must know what the others are staging. Gives a function that ends it. */
export const followStaging = (): (() => void) => tabs.listen(TOPIC, (clientId) => void inUse.add(String(clientId)));

/** Deletes what no queued post needs any more. `clientIds` are those of every account's queue. Never rejects. */
export async function pruneOrphanOutboxMedia(clientIds: readonly string[]): Promise<void> {
  if (!files.documentsFolder) return;
  try {
    const names = await files.list(stagingFolder());
    const orphans = names.filter((name) => !clientIds.includes(name) && !inUse.has(name));
    await Promise.all(orphans.map((name) => files.delete(`${stagingFolder()}${name}`).catch(() => {})));
  } catch (error) {
    console.warn('[outbox-media] orphan prune failed', error);
  }
}
