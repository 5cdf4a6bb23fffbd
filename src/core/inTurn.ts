const latest = new Map<string, Promise<unknown>>();

/**
 * Runs all work under one name one after another, in the order of the calls: for what reads something, changes it and
 * stores it again. A failure reaches its own caller only.
 */
export function inTurn<Result>(name: string, work: () => Promise<Result>): Promise<Result> {
  const done = (latest.get(name) ?? Promise.resolve()).then(work);
  const over = done
    .catch(() => {})
    .then(() => {
      if (latest.get(name) === over) latest.delete(name);
    });
  latest.set(name, over);
  return done;
}
