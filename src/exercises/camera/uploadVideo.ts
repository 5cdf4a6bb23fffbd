import { mayHaveArrived } from '@/core/api/apiRequest';
import { client } from '@/core/api/client';
import { files } from '@/native/files';
import type { FormBody } from '@/native/http/types';

import { isExercisePending } from '../processing';
import { normalizeExercise, type Exercise } from '../records';
import { appendPreparedExerciseVideo, type PreparedExerciseVideo } from './prepareVideo';

const hasFilm = ({ videoUrl, hlsUrl, thumbnailUrl }: Exercise) => Boolean(videoUrl ?? hlsUrl ?? thumbnailUrl);

/** Whether the server has taken a video since `before`. While it was at work on an earlier one, nobody can tell. */
const hasArrived = (before: Exercise, now: Exercise): boolean =>
  !isExercisePending(before) &&
  (isExercisePending(now) ||
    now.processingStartedAt !== before.processingStartedAt ||
    (hasFilm(now) && !hasFilm(before)));

/**
 * Gives the function that sends an exercise its video while somebody waits, and resolves with the exercise as the server
 * then has it. The progress is in per cent; the last one is the server's answer. It can be called again after a failure:
 * a video that has arrived, though its answer was lost, isn't sent a second time.
 */
export function createVideoUpload(
  exerciseId: string,
  video: PreparedExerciseVideo,
): (onProgress: (percent: number) => void) => Promise<Exercise> {
  const path = `/api/exercises/${encodeURIComponent(exerciseId)}/`;
  let before: Exercise | undefined;

  const ask = async () => normalizeExercise((await client.get<object>(path)).data);
  const findArrived = async () => {
    const now = await ask();
    return hasArrived((before ??= now), now) ? now : undefined;
  };
  const send = async (onProgress: (percent: number) => void) => {
    const form: FormBody = { parts: [] };
    await appendPreparedExerciseVideo(form, video);
    try {
      const { data } = await client.post<object>(`${path}upload-video/`, form, {
        onUploadProgress({ loaded, total }) {
          if (total) onProgress(Math.min(99, Math.round((loaded * 100) / total)));
        },
      });
      return normalizeExercise(data);
    } catch (error) {
      const arrived = mayHaveArrived(error) ? await findArrived().catch(() => undefined) : undefined;
      if (!arrived) throw error;
      return arrived;
    }
  };

  return async (onProgress) => {
    const exercise = (await findArrived()) ?? (await send(onProgress));
    onProgress(100);
    for (const uri of [video.videoUri, video.thumbnailUri, video.previewGifUri]) {
      files.delete(uri).catch((error: unknown) => console.warn('An uploaded file stays on the device', error));
    }
    return exercise;
  };
}
