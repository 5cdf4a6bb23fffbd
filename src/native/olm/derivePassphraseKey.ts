import type { DerivePassphraseKey } from './types';

/** Each derivation has a worker of its own, so its 32 MiB and what it has seen of the password end with it. */
export const deriveRecoveryPassphraseKey: DerivePassphraseKey = (password, salt) =>
  new Promise((resolve, reject) => {
    const worker = new Worker(new URL('./worker', window.location.href));
    worker.onmessage = ({ data }: MessageEvent<Uint8Array>) => {
      worker.terminate();
      resolve(data);
    };
    worker.onerror = ({ message }) => {
      worker.terminate();
      reject(new Error(`The key of the password could not be made: ${message || 'the worker did not load'}`));
    };
    worker.postMessage({ password, salt } satisfies PassphraseTask);
  });

export interface PassphraseTask {
  password: Uint8Array;
  salt: Uint8Array;
}
