import { useEffect, useRef, type ReactNode } from 'react';

import { reasonOf } from '@/core/api/apiError';
import { isRefusedWith } from '@/core/api/apiRequest';
import { logFailure } from '@/core/logFailure';
import { appAlert } from '@/shell/dialog/appAlert';
import { useLeaveGuard } from '@/shell/useLeaveGuard';

import { useClose } from '../goBack';
import { useSavedRun, type SavedRun } from './useSavedRun';
import type { FinishCardProps } from './widgets/FinishCard';

/** What a run under way can come to. */
export interface EndsRun {
  /** Null when there is nothing to save, as after a second tap. Rejects when it fails: the run is then a paused one. */
  save(): Promise<SavedRun | null>;
  discard(): void;
  /** Leaves a run that can't be saved now to the queue. */
  putAside(): void;
  /** Somebody wants to leave a run that isn't over. */
  remindOfRun(): void;
}

type RunEnd = Required<Pick<FinishCardProps, 'onSave' | 'onDiscard' | 'onPutAside'>>;

const FAILED = 'Could not save the run — it stays on screen, try again.';

/** Keeps the screen open while a run is under way, and leads on from its end. Draw `overlays` anywhere on the screen. */
export function useRunEnd(isUnderWay: boolean, run: EndsRun): RunEnd & { overlays: ReactNode } {
  const letGo = useLeaveGuard(isUnderWay, run.remindOfRun);
  const close = useClose();
  const leave = () => letGo(close);
  const { show, overlays } = useSavedRun(leave);
  const isOpen = useRef(true);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  const putAside = () => {
    run.putAside();
    leave();
  };
  const save = async () => {
    try {
      const saved = await run.save();
      if (saved) show(saved);
    } catch (error) {
      logFailure('The run could not be saved', error);
      // Whoever didn't wait for the answer has nothing on screen to try again with.
      if (!isOpen.current) return run.putAside();
      // The server has judged the run itself, and would do so again: its runner has to hear why.
      if (isRefusedWith(error, 400)) return appAlert('Error', reasonOf(error, FAILED));
      appAlert('Error', FAILED, [{ text: 'Save later', onPress: putAside }, { text: 'OK' }]);
    }
  };
  return {
    overlays,
    onSave: () => void save(),
    onDiscard() {
      run.discard();
      leave();
    },
    onPutAside: putAside,
  };
}
