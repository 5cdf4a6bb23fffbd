import { read } from '@/core/api/fields';

/** How far the server is with an uploaded video: waiting, at work, given up, or done. */
export type ExerciseProcessingStatus = 'pending' | 'processing' | 'failed' | 'ready';

interface ProcessingTexts {
  label: string;
  message: string | null;
}

const texts: Record<ExerciseProcessingStatus, ProcessingTexts> = {
  pending: { label: 'Queued', message: 'Video uploaded. Waiting in queue…' },
  processing: { label: 'Processing', message: 'Video is processing…' },
  failed: { label: 'Failed', message: 'Video processing failed.' },
  ready: { label: 'Ready', message: null },
};

const isStatus = (text: string): text is ExerciseProcessingStatus => Object.hasOwn(texts, text);

export function normalizeExerciseProcessingStatus(exercise: unknown): ExerciseProcessingStatus {
  const status = read(exercise).text('processingStatus').toLowerCase();
  return isStatus(status) ? status : 'ready';
}

export function isExercisePending(exercise: unknown): boolean {
  const status = normalizeExerciseProcessingStatus(exercise);
  return status === 'pending' || status === 'processing';
}

/** A text is taken as the status itself. */
function textsFor(exercise: string | object | null | undefined): ProcessingTexts {
  if (typeof exercise !== 'string') return texts[normalizeExerciseProcessingStatus(exercise)];
  return texts[isStatus(exercise) ? exercise : 'ready'];
}

export const getExerciseProcessingLabel = (exercise: string | object | null | undefined): string =>
  textsFor(exercise).label;

/** Null once the video is ready. */
export const getExerciseProcessingMessage = (exercise: string | object | null | undefined): string | null =>
  textsFor(exercise).message;

export interface ExercisePoll<Exercise extends object> {
  initialExercise?: Exercise | null;
  /** What it rejects with ends the poll. */
  fetchLatest(): Promise<Exercise | null | undefined>;
  /** Told every record, the initial one with attempt 0. */
  onUpdate?(exercise: Exercise | null, attempt: number): void;
  intervalMs?: number;
  maxAttempts?: number;
}

export interface ExercisePollResult<Exercise extends object> {
  exercise: Exercise | null;
  /** False when the server was still at work at the last attempt. */
  settled: boolean;
  status: ExerciseProcessingStatus;
}

/** Asks for an exercise again and again until its video is ready or has failed. */
export async function pollExerciseUntilSettled<Exercise extends object>({
  initialExercise,
  fetchLatest,
  onUpdate,
  intervalMs = 2500,
  maxAttempts = 12,
}: ExercisePoll<Exercise>): Promise<ExercisePollResult<Exercise>> {
  let exercise = initialExercise ?? null;
  for (let attempt = 0; ; attempt += 1) {
    onUpdate?.(exercise, attempt);
    const settled = !isExercisePending(exercise);
    if (settled || attempt >= maxAttempts) {
      return { exercise, settled, status: normalizeExerciseProcessingStatus(exercise) };
    }
    await new Promise((resolve) => setTimeout(resolve, intervalMs));
    exercise = (await fetchLatest()) ?? null;
  }
}
