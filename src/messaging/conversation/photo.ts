import { pickPhoto } from '@/native/mediaPicker';
import { forgetPicked } from '@/native/mediaPicker/forgetPicked';
import type { PickedFile } from '@/native/mediaPicker/types';
import { photoResizer } from '@/native/photoResizer';
import { pickFor } from '@/shell/lostPick';

import type { MessageAttachmentDraft } from '../outbox/records';

const QUALITY = 0.85;
const LONGEST_SIDE = 2048;
const NO_RESIZER =
  'Encrypted photos require the native-10 development build. Text and voice encryption are available now.';

/** What a browser holds in its memory has an address without a file's name. */
export function filenameFromUri(uri: string): string {
  const name = uri.split(/[?#]/)[0]!.split('/').at(-1)!;
  return name.includes('.') ? name : 'image.jpg';
}

/** Makes a picked photo small enough to be sent. */
export async function preparePhoto(picked: PickedFile): Promise<MessageAttachmentDraft> {
  const uri = await photoResizer
    .resize(picked.uri, { longestSide: LONGEST_SIDE, quality: QUALITY })
    .finally(() => forgetPicked(picked));
  return { uri, name: filenameFromUri(uri), type: 'image/jpeg', kind: 'image' };
}

/** Lets the viewer choose a photo for the conversation. Null when they change their mind. */
export async function choosePhoto(conversationId: string): Promise<MessageAttachmentDraft | null> {
  if (!photoResizer.isAvailable()) throw new Error(NO_RESIZER);
  const picked = await pickFor(conversationId, () => pickPhoto({ quality: QUALITY, whole: true }));
  return picked && preparePhoto(picked);
}
