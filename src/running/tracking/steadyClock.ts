/**
 * The time, for measuring a run: when the phone's clock is set back, this one goes on from where it was. `since` is the
 * latest moment that a run kept on the device knows of.
 */
export function createSteadyClock(since = 0): () => number {
  let latest = since;
  let ahead = 0;
  return () => {
    const now = Date.now();
    if (now + ahead < latest) ahead = latest - now;
    latest = now + ahead;
    return latest;
  };
}
