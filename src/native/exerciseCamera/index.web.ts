import { openRecorder } from './openRecorder';
import { runInWorker } from './processing/runInWorker';
import type { ExerciseCamera } from './types';
import { readVideo, storeTogether } from './videoFiles';

export const exerciseCamera = {
  openTrenixCamera: openRecorder,
  async processExerciseVideo(uri, startSec, endSec, options) {
    const task = { name: 'processVideo', file: await readVideo(uri), startSec, endSec } as const;
    const { video, thumbnail, preview } = await runInWorker(task, options);
    const [videoUri, thumbnailUri, previewGifUri] = await storeTogether(video, thumbnail, preview);
    return { uri: videoUri!, thumbnailUri: thumbnailUri!, previewGifUri: previewGifUri! };
  },
} satisfies ExerciseCamera;
