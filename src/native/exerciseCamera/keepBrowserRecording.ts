import { runInWorker } from './processing/runInWorker';
import type { CameraRecording } from './types';
import { storeTogether } from './videoFiles';

export async function keepBrowserRecording(file: Blob, signal: AbortSignal): Promise<CameraRecording> {
  const { video, poster, durationMs } = await runInWorker({ name: 'finishRecording', file }, { signal });
  const [uri, thumbnailUri] = await storeTogether(video, poster);
  return { uri: uri!, thumbnailUri, durationMs };
}
