import { rememberViewer } from '../session/viewer';
import { hasLatelyAnswered, isUnanswered } from './apiRequest';

const causeOf = (error: unknown): unknown =>
  error instanceof Error && error.cause !== undefined ? causeOf(error.cause) : error;

/** Whoever has waited for a whole time limit is told so, and who is in a network that wants a sign-in. */
function isLost(error: unknown): boolean {
  const cause = causeOf(error);
  return isUnanswered(cause) && cause.code === undefined;
}

/**
 * For writes that can be sent twice; `client.get` does it by itself. On a line that loses some answers it tries again at
 * once, before anybody hears of a failure. Where nothing gets through, it fails as it would without.
 */
export async function persist<Result>(work: () => Promise<Result>, tries = 3): Promise<Result> {
  const isSameViewer = rememberViewer();
  try {
    return await work();
  } catch (error) {
    if (tries <= 1 || !isLost(error) || !hasLatelyAnswered() || !isSameViewer()) throw error;
    return persist(work, tries - 1);
  }
}
