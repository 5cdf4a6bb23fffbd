import type { ProcessingStep } from '../types';
import type { Reply, Results, Task } from './messages';

export interface WorkOptions {
  onStep?(step: ProcessingStep): void;
  signal?: AbortSignal;
}

/**
 * Each task has a worker of its own: the screens stay smooth, what is large loads only now, and ending the worker ends
 * the work wherever it is.
 */
export function runInWorker<Wanted extends Task>(
  task: Wanted,
  { onStep, signal }: WorkOptions = {},
): Promise<Results[Wanted['name']]> {
  return new Promise<Results[Task['name']]>((resolve, reject) => {
    signal?.throwIfAborted();
    const worker = new Worker(new URL('./worker', window.location.href));
    const end = () => {
      worker.terminate();
      signal?.removeEventListener('abort', abort);
    };
    const abort = () => {
      end();
      reject(signal!.reason);
    };
    signal?.addEventListener('abort', abort);
    worker.onmessage = ({ data }: MessageEvent<Reply>) => {
      if ('step' in data) return onStep?.(data.step);
      end();
      if ('result' in data) resolve(data.result);
      else reject(new Error(data.error));
    };
    worker.onerror = ({ message }) => {
      end();
      reject(new Error(`The video tools stopped: ${message || 'they could not be loaded'}`));
    };
    worker.postMessage(task);
  }) as Promise<Results[Wanted['name']]>;
}
