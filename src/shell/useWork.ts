import { useCallback, useEffect, useRef, useState } from 'react';

import { reasonOf } from '@/core/api/apiError';
import { rememberViewer } from '@/core/session/viewer';

import { appAlert } from './dialog/appAlert';

/** What to say when the failure has no words of its own, or how to word it. */
type Failure = string | ((error: unknown) => string);

const wordsFor = (error: unknown, failure?: Failure) =>
  typeof failure === 'function' ? failure(error) : reasonOf(error, failure);

export interface WorkOptions {
  /** The title of a dialog that tells what failed, where the screen has no place for `problem`. */
  alert?: string;
}

/**
 * What a press sets going: one at a time, however quickly somebody taps, and never silent when it fails. Who has left
 * the screen meanwhile hears of a failure in a dialog.
 */
export function useWork({ alert }: WorkOptions = {}) {
  const [isBusy, setIsBusy] = useState(false);
  const [problem, setProblem] = useState('');
  const isRunning = useRef(false);
  const isShown = useRef(true);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  /** Resolves to whether it went through. */
  const run = useCallback(
    async (work: () => Promise<unknown>, failure?: Failure): Promise<boolean> => {
      if (isRunning.current) return false;
      const isSameViewer = rememberViewer();
      isRunning.current = true;
      setIsBusy(true);
      setProblem('');
      try {
        await work();
        return true;
      } catch (error) {
        if (!isSameViewer()) return false;
        const words = wordsFor(error, failure);
        if (alert !== undefined || !isShown.current) appAlert(alert ?? 'Not saved', words);
        else setProblem(words);
        return false;
      } finally {
        isRunning.current = false;
        setIsBusy(false);
      }
    },
    [alert],
  );
  /** For a form in which somebody goes on typing: what failed then no longer holds. */
  const clearProblem = useCallback(() => setProblem(''), []);
  return { isBusy, problem, run, clearProblem };
}
