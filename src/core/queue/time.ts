import { ApiRequestError } from '../api/apiRequest';

export interface Clock {
  now(): number;
  /** Gives a function that cancels the task. */
  after(ms: number, task: () => void): () => void;
}

export const systemClock: Clock = {
  now: () => Date.now(),
  after(ms, task) {
    const timer = setTimeout(task, ms);
    return () => clearTimeout(timer);
  },
};

/** A slow phone that was busy all the time hears in this last part what has come meanwhile. */
const LAST_PART_MS = 500;

/** Rejects, as a request without an answer does, when `work` takes too long. The work itself can't be called back. */
export function withinTime<Result>(clock: Clock, ms: number, work: Promise<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    const giveUp = () => reject(new ApiRequestError('No answer in time', undefined, 'ECONNABORTED'));
    const lastPart = Math.min(ms, LAST_PART_MS);
    let cancel = clock.after(ms - lastPart, () => (cancel = clock.after(lastPart, giveUp)));
    work.then(resolve, reject).finally(() => cancel());
  });
}
