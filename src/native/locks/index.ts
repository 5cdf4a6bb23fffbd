import type { InLock } from './types';

const latest = new Map<string, Promise<unknown>>();

// The app has one window on a phone.
export const inLock: InLock = async (name, work, signal) => {
  const done = (latest.get(name) ?? Promise.resolve()).then(() => {
    if (signal?.aborted) throw new Error('Nobody waits for it any more.');
    return work();
  });
  latest.set(
    name,
    done.catch(() => {}),
  );
  return done;
};
