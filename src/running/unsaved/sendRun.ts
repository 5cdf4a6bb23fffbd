import { client, SessionFailure } from '@/core/client';

import { normalizeLogResult, type RunLogRequest, type RunLogResult } from '../records';

export const RUNS = '/api/running/runs/';
export const pathOfRun = (runId: string): string => `${RUNS}${encodeURIComponent(runId)}/`;

/** A request that hangs would hold up the next try. */
export const SAVE_TIMEOUT_MS = 30_000;

type Figures = Pick<RunLogRequest, 'distance_m' | 'duration_s'>;

/** What is known of earlier tries to save a run. */
export interface Attempts {
  /** By it the server knows a run that is sent again. */
  key: string;
  /** What was sent without an answer: the server may have one of them. */
  tried: readonly Figures[];
}

export const figuresOf = ({ distance_m, duration_s }: Figures): Figures => ({ distance_m, duration_s });

export const isSame = (one: Figures, other: Figures): boolean =>
  one.distance_m === other.distance_m && one.duration_s === other.duration_s;

/**
 * Saves a run once, and as it is now. An earlier try may have arrived after all while the runner went on: the whole run
 * then takes the place of the shorter one.
 */
export async function sendRun(
  request: RunLogRequest,
  { key, tried }: Attempts,
  isCurrent: () => boolean,
): Promise<RunLogResult> {
  const checkViewer = () => {
    if (!isCurrent()) throw new SessionFailure('The signed-in account has changed.');
  };
  for (let version = 0; ; version += 1) {
    const idempotencyKey = version === 0 ? key : `${key}.${version}`;
    const { data } = await client.post(RUNS, request, { idempotencyKey, timeout: SAVE_TIMEOUT_MS });
    const result = normalizeLogResult(data);
    const isOutdated = !isSame(result.run, request) && tried.some((figures) => isSame(figures, result.run));
    if (!result.merged || !isOutdated) return result;
    checkViewer();
    await client.delete(pathOfRun(result.run.id)).catch((error: unknown) => {
      // Deleted by an earlier try.
      if (!isGone(error)) throw error;
    });
    checkViewer();
  }
}

const isGone = (error: unknown) => (error as { response?: { status?: number } } | null)?.response?.status === 404;
