import { client, stopOthers } from '@/core/api/client';
import { files } from '@/native/files';
import type { FormBody } from '@/native/http/types';

import type { ShareAttachment } from '@/shell/posting/attachments';
import { blaming } from './refusedFiles';
import { postPath } from './sending';

/** Adds the video as phones play it. Gives the files that this made. */
async function appendVideo(form: FormBody, sourceUri: string): Promise<string[]> {
  // Cutting and shrinking needs much code, and few posts have a video.
  const { appendPreparedExerciseVideo, prepareExerciseVideoForUpload } =
    await import('@/exercises/camera/prepareVideo');
  const video = await prepareExerciseVideoForUpload({ sourceUri });
  await appendPreparedExerciseVideo(form, video);
  return [video.videoUri, video.thumbnailUri, video.previewGifUri];
}

async function appendPhoto(form: FormBody, { uri, filename, mimeType }: ShareAttachment): Promise<void> {
  // A phone calls it a lack of reception when a file is missing, and would try again for ever.
  if (!(await files.info(uri)).exists) throw new Error('It is no longer on this phone.');
  const name = filename ?? `run-photo-${Date.now()}.jpg`;
  form.parts.push({ name: 'file', file: { uri, name, type: mimeType ?? 'image/jpeg' } });
}

async function upload(postId: string | number, attachment: ShareAttachment, isCurrent: () => boolean): Promise<void> {
  const { id, type, uri, durationMs } = attachment;
  const form: FormBody = {
    parts: [
      { name: 'type', value: type },
      { name: 'clientId', value: id },
    ],
  };
  if (durationMs) form.parts.push({ name: 'durationMs', value: String(durationMs) });
  let made: string[] = [];
  if (type === 'video') made = await appendVideo(form, uri);
  else await appendPhoto(form, attachment);
  try {
    stopOthers(isCurrent);
    await client.post(`${postPath(postId)}media/`, form);
  } finally {
    for (const file of made) files.delete(file).catch(() => {});
  }
}

interface Asked {
  isCurrent(): boolean;
  /** False once the post was deleted: the rest needn't be sent. */
  isWanted(): boolean;
}

/** One after the other. The server knows those again that it has from an earlier try. A failure says which one it was. */
export async function uploadPostAttachments(
  postId: string | number,
  attachments: readonly ShareAttachment[],
  { isCurrent, isWanted }: Asked,
): Promise<void> {
  // Before that a browser would send what the server answers for a file's address.
  await files.ready();
  for (const [place, attachment] of attachments.entries()) {
    if (!isWanted()) return;
    try {
      await upload(postId, attachment, isCurrent);
    } catch (error) {
      throw blaming(attachment, place, error);
    }
  }
}
