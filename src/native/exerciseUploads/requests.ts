import type { ProcessedVideo } from '@/native/exerciseCamera/types';
import { sendHttp } from '@/native/http';
import { NoAnswerError, type FormBody, type HttpRequest } from '@/native/http/types';

import type { OwnersSession } from './types';
import { uploadTokens } from './uploadTokens';
import type { WorkerJob } from './workerJobs';

/** Says nothing about the video: the server is busy or away. */
const TEMPORARY = [408, 429, 502, 503, 504];
const ANSWER_TIMEOUT_MS = 30_000;
/** After so long without a sign of life a connection is given up, though nobody has closed it. */
const STALLED_AFTER_MS = 120_000;

let session: OwnersSession;
export const takeSession = (given: OwnersSession): void => void (session = given);

/** Somebody else has signed in, or nobody, and can't give the exercise its video. */
export const waitsForOwner = ({ exercise }: WorkerJob): boolean => exercise !== undefined && !session.isOwner(exercise);

/** What the server knows of an upload. */
export interface ServerRecord {
  status: string;
  /** Only with it there is an exercise: a server may take a video first, and make the exercise of it later. */
  exerciseId: string | null;
}

/** Null for what is no answer of the API. */
function parse(body: string): object | null {
  try {
    return body.trim() ? JSON.parse(body) : {};
  } catch {
    return null;
  }
}

function recordOf(answer: object): ServerRecord {
  const { status, exerciseId, exercise_id } = answer as Record<string, unknown>;
  const id = exerciseId ?? exercise_id;
  return { status: String(status), exerciseId: id ? String(id) : null };
}

/** Rejects with a `NoAnswerError` while it may still work later, and otherwise with words for the person. */
async function ask({ id, exercise }: WorkerJob, request: Omit<HttpRequest, 'headers'>): Promise<ServerRecord> {
  const token = exercise ? await session.tokenFor(exercise) : await uploadTokens.get(id);
  if (!token && exercise) throw new NoAnswerError('network');
  if (!token) throw new Error('This upload can no longer be sent. Please record the video again.');
  const { status, body } = await sendHttp({ ...request, headers: { Authorization: `Bearer ${token}` } });
  const answer = parse(body);
  const isOk = status >= 200 && status < 300;
  if (isOk && answer) return exercise ? { status: '', exerciseId: exercise.id } : recordOf(answer);
  // Networks that want a sign-in of their own answer everything with a page. But no video is sent again and again.
  const isForeign = !answer && !request.body;
  // The session ends from time to time, and is renewed with the next try.
  const hasEnded = exercise && status === 401;
  if (isOk || isForeign || hasEnded || TEMPORARY.includes(status)) throw new NoAnswerError('network');
  const { detail } = { ...answer } as { detail?: unknown };
  throw new Error(typeof detail === 'string' && detail ? detail : 'The server did not accept this video.');
}

export async function askStatus(job: WorkerJob): Promise<ServerRecord> {
  const { exercise } = job;
  if (!exercise) return ask(job, { method: 'GET', url: job.statusUrl, timeout: ANSWER_TIMEOUT_MS });
  if (waitsForOwner(job)) throw new NoAnswerError('network');
  return { status: '', exerciseId: (await session.hasVideo(exercise)) ? exercise.id : null };
}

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

export async function sendVideo(
  job: WorkerJob,
  prepared: ProcessedVideo,
  { signal, onProgress }: { signal: AbortSignal; onProgress(percent: number): void },
): Promise<ServerRecord> {
  // The phone can't join two signals.
  const ending = new AbortController();
  const end = () => ending.abort();
  if (signal.aborted) end();
  signal.addEventListener('abort', end);
  const watch = () => setTimeout(end, STALLED_AFTER_MS);
  let watching = watch();
  try {
    return await ask(job, {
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
  } finally {
    clearTimeout(watching);
    signal.removeEventListener('abort', end);
  }
}
