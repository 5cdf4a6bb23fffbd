/** Runs `work` when everything before it under the same name is over, in all tabs. Rejects when `signal` ends the wait. */
export type InLock = <Result>(name: string, work: () => Promise<Result>, signal?: AbortSignal) => Promise<Result>;
