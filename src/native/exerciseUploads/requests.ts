import type { ProcessedVideo } from '@/native/exerciseCamera/types';
import { sendHttp } from '@/native/http';
import { NoAnswerError, type FormBody, type HttpRequest } from '@/native/http/types';

import { uploadTokens } from './uploadTokens';
import type { WorkerJob } from './workerJobs';

/** Says nothing about the video: the server is busy or away. */
const TEMPORARY = [408, 429, 502, 503, 504];
const ANSWER_TIMEOUT_MS = 30_000;
/** After so long without a sign of life a connection is given up, though nobody has closed it. */
const STALLED_AFTER_MS = 120_000;

/** What the server knows of an upload. */
interface ServerRecord {
  status: 'waiting' | 'pending' | 'processing' | 'ready' | 'failed' | 'canceled';
  exerciseId: string | null;
}

function parse(body: string): object | null {
  try {
    return JSON.parse(body);
  } catch {
    return null;
  }
}

/** Rejects with a `NoAnswerError` while it may still work later, and otherwise with words for the person. */
async function ask<Answer extends object>({ id }: WorkerJob, request: Omit<HttpRequest, 'headers'>): Promise<Answer> {
  const token = await uploadTokens.get(id);
  if (!token) throw new Error('This upload can no longer be sent. Please record the video again.');
  const { status, body } = await sendHttp({ ...request, headers: { Authorization: `Bearer ${token}` } });
  const answer = parse(body);
  const isOk = status >= 200 && status < 300;
  if (isOk && answer) return answer as Answer;
  // Networks that want a sign-in of their own answer everything with a page.
  if (isOk || TEMPORARY.includes(status)) throw new NoAnswerError('network');
  const { detail } = { ...answer } as { detail?: unknown };
  throw new Error(typeof detail === 'string' && detail ? detail : 'The server did not accept this video.');
}

export const askStatus = (job: WorkerJob): Promise<ServerRecord> =>
  ask(job, { method: 'GET', url: job.statusUrl, timeout: ANSWER_TIMEOUT_MS });

export const tellOfCancellation = (job: WorkerJob): Promise<ServerRecord> =>
  ask(job, { method: 'POST', url: job.cancelUrl, timeout: ANSWER_TIMEOUT_MS });

const formOf = ({ uri, thumbnailUri, previewGifUri }: ProcessedVideo): FormBody => ({
  parts: [
    { name: 'video', file: { uri, name: 'exercise.mp4', type: 'video/mp4' } },
    { name: 'thumbnail', file: { uri: thumbnailUri, name: 'exercise.jpg', type: 'image/jpeg' } },
    { name: 'previewGif', file: { uri: previewGifUri, name: 'exercise.gif', type: 'image/gif' } },
    { name: 'processedOnDevice', value: 'true' },
  ],
});

/** Gives the id of the exercise that the video made. */
export async function sendVideo(
  job: WorkerJob,
  prepared: ProcessedVideo,
  { signal, onProgress }: { signal: AbortSignal; onProgress(percent: number): void },
): Promise<string> {
  // The phone can't join two signals.
  const ending = new AbortController();
  const end = () => ending.abort();
  if (signal.aborted) end();
  signal.addEventListener('abort', end);
  const watch = () => setTimeout(end, STALLED_AFTER_MS);
  let watching = watch();
  try {
    const { exerciseId } = await ask<{ exerciseId: string | number }>(job, {
      method: 'POST',
      url: job.uploadUrl,
      body: formOf(prepared),
      signal: ending.signal,
      onUploadProgress({ loaded, total }) {
        clearTimeout(watching);
        watching = watch();
        if (total) onProgress(Math.round((100 * loaded) / total));
      },
    });
    return String(exerciseId);
  } finally {
    clearTimeout(watching);
    signal.removeEventListener('abort', end);
  }
}
