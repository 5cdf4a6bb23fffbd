import { client } from '@/core/api/client';
import { files } from '@/native/files';
import type { FormBody } from '@/native/http/types';

import { appendPreparedExerciseVideo, type PreparedExerciseVideo } from './prepareVideo';

/**
 * Gives an exercise its video while somebody waits, and resolves with the exercise as the server then has it. The
 * progress is in per cent; the last one is the server's answer.
 */
export async function uploadExerciseVideo(
  exerciseId: string,
  video: PreparedExerciseVideo,
  onProgress: (percent: number) => void,
): Promise<object> {
  const form: FormBody = { parts: [] };
  await appendPreparedExerciseVideo(form, video);
  const { data } = await client.post<object>(`/api/exercises/${encodeURIComponent(exerciseId)}/upload-video/`, form, {
    onUploadProgress({ loaded, total }) {
      if (total) onProgress(Math.min(99, Math.round((loaded * 100) / total)));
    },
  });
  onProgress(100);
  for (const uri of [video.videoUri, video.thumbnailUri, video.previewGifUri]) {
    files.delete(uri).catch((error: unknown) => console.warn('An uploaded file stays on the device', error));
  }
  return data;
}
