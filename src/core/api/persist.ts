import { findServer } from '../connectivity';
import { rememberViewer } from '../session/viewer';
import { hasLatelyAnswered, isUnanswered } from './apiRequest';

const causeOf = (error: unknown): unknown =>
  error instanceof Error && error.cause !== undefined ? causeOf(error.cause) : error;

/** Whoever has waited for a whole time limit is told so, and who is in a network that wants a sign-in. */
function isLost(error: unknown): boolean {
  const cause = causeOf(error);
  return isUnanswered(cause) && cause.code === undefined;
}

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
  let hasWaited = false;
  for (let left = tries; ;) {
    const begunAt = Date.now();
    try {
      return await work();
    } catch (error) {
      left -= 1;
      if (!isLost(error) || !isSameViewer()) throw error;
      if (left > 0 && mayGetThrough(Date.now() - begunAt)) continue;
      foundSilentAt = Date.now();
      if (hasWaited || !(await findServer()) || !isSameViewer()) throw error;
      hasWaited = true;
      foundSilentAt = -Infinity;
      left = 2;
    }
  }
}
