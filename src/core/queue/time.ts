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

/** Rejects, as a request without an answer does, when `work` takes too long. The work itself can't be called back. */
export function withinTime<Result>(clock: Clock, ms: number, work: Promise<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    const cancel = clock.after(ms, () => reject(new ApiRequestError('No answer in time', undefined, 'ECONNABORTED')));
    work.then(resolve, reject).finally(cancel);
  });
}
