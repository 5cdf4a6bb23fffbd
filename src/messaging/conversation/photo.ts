import { pickPhoto } from '@/native/mediaPicker';
import { preparePhoto } from '@/native/mediaPicker/preparePhoto';
import type { PickedFile } from '@/native/mediaPicker/types';
import { photoResizer } from '@/native/photoResizer';
import { pickFor } from '@/shell/lostPick';

import type { MessageAttachmentDraft } from '../outbox/records';

const NO_RESIZER =
  'Encrypted photos require the native-10 development build. Text and voice encryption are available now.';

/** What a browser holds in its memory has an address without a file's name. */
export function filenameFromUri(uri: string): string {
  const name = uri.split(/[?#]/)[0]!.split('/').at(-1)!;
  return name.includes('.') ? name : 'image.jpg';
}

export async function toAttachment(picked: PickedFile): Promise<MessageAttachmentDraft> {
  const { uri } = await preparePhoto(picked);
  return { uri, name: filenameFromUri(uri), type: 'image/jpeg', kind: 'image' };
}

/** Lets the viewer choose a photo for the conversation. Null when they change their mind. */
export async function choosePhoto(conversationId: string): Promise<MessageAttachmentDraft | null> {
  if (!photoResizer.isAvailable()) throw new Error(NO_RESIZER);
  const picked = await pickFor(conversationId, () => pickPhoto({ quality: 0.85, whole: true }));
  return picked && toAttachment(picked);
}
