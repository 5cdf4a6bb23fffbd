import { NoAnswerError } from '@/native/http/types';
import { network } from '@/native/network';

const FIRST_PAUSE_MS = 2000;
const LONGEST_PAUSE_MS = 60_000;

/**
 * Tries until the server answers: a lost connection is no failure. Rejects when the server refuses, and when `signal`
 * ends it.
 */
export async function untilAnswered<Answer>(attempt: () => Promise<Answer>, signal?: AbortSignal): Promise<Answer> {
  for (let pauseMs = FIRST_PAUSE_MS; ; pauseMs = Math.min(2 * pauseMs, LONGEST_PAUSE_MS)) {
    if (signal?.aborted) throw new Error('Nobody waits for the answer any more.');
    try {
      return await attempt();
    } catch (error) {
      if (!(error instanceof NoAnswerError)) throw error;
    }
    if (!signal?.aborted) await pause(pauseMs, signal);
  }
}

/** Ends early when the device is online again. */
function pause(ms: number, signal?: AbortSignal): Promise<void> {
  return new Promise((resolve) => {
    const end = () => {
      clearTimeout(timer);
      unsubscribe();
      signal?.removeEventListener('abort', end);
      resolve();
    };
    const timer = setTimeout(end, ms);
    const unsubscribe = network.subscribe(({ isConnected }) => {
      if (isConnected) end();
    });
    signal?.addEventListener('abort', end);
  });
}
