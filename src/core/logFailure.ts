import { isEndedBySession } from './api/apiRequest';
import { getIsOnline } from './connectivity';

/** For a failure that the app deals with itself. A lost connection and a session that ended are no news. */
export function logFailure(what: string, error: unknown): void {
  if (getIsOnline() && !isEndedBySession(error)) console.error(what, error);
}
