import { findServer } from '../connectivity';
import { rememberViewer } from '../session/viewer';
import { hasLatelyAnswered, isUnanswered } from './apiRequest';

const causeOf = (error: unknown): unknown =>
  error instanceof Error && error.cause !== undefined ? causeOf(error.cause) : error;

/** Whoever has waited longer isn't kept waiting for another try, unless the server is known to answer. */
const SHORT_TRY_MS = 5_000;
const SILENT_MS = 10_000;
let foundSilentAt = -Infinity;

/** After a start, or a while in which nobody asked anything, nothing speaks against the line. */
const mayGetThrough = (tookMs: number): boolean =>
  hasLatelyAnswered() || (tookMs < SHORT_TRY_MS && Math.abs(Date.now() - foundSilentAt) > SILENT_MS);

/**
 * For writes that can be sent twice; `client.get` does it by itself. On a line that loses some answers it tries again at
 * once, before anybody hears of a failure. Where several tries have got nothing through, it waits a moment for the line to
 * come back; then it fails, and so do others at their first try.
 */
export async function persist<Result>(work: () => Promise<Result>, tries = 3): Promise<Result> {
  const isSameViewer = rememberViewer();
  let left = tries;
  let hasWaited = false;
  for (;;) {
    const begunAt = Date.now();
    try {
      return await work();
    } catch (error) {
      const cause = causeOf(error);
      if (!isUnanswered(cause) || !isSameViewer()) throw error;
      // Otherwise a whole time limit is over, or the network wants a sign-in: the person is told so.
      const isLost = cause.code === undefined;
      const tookMs = Date.now() - begunAt;
      left -= 1;
      if (isLost && left > 0 && mayGetThrough(tookMs)) continue;

      foundSilentAt = Date.now();
      const isBack = findServer();
      if (!isLost || tookMs > SHORT_TRY_MS || hasWaited || !(await isBack) || !isSameViewer()) throw error;
      hasWaited = true;
      foundSilentAt = -Infinity;
      left = 2;
    }
  }
}
