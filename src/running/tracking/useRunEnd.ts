import type { ReactNode } from 'react';

import { logFailure } from '@/core/logFailure';
import { appAlert } from '@/shell/dialog/appAlert';
import { useLeaveGuard } from '@/shell/useLeaveGuard';

import { goBack } from '../goBack';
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

/** Keeps the screen open while a run is under way, and leads on from its end. Draw `overlays` anywhere on the screen. */
export function useRunEnd(isUnderWay: boolean, run: EndsRun): RunEnd & { overlays: ReactNode } {
  const leave = useLeaveGuard(isUnderWay, run.remindOfRun);
  const { show, overlays } = useSavedRun(() => leave(goBack));
  const putAside = () => {
    run.putAside();
    leave(goBack);
  };
  const save = async () => {
    try {
      const saved = await run.save();
      if (saved) show(saved);
    } catch (error) {
      logFailure('The run could not be saved', error);
      appAlert('Error', 'Could not save the run — it stays on screen, try again.', [
        { text: 'Save later', onPress: putAside },
        { text: 'OK' },
      ]);
    }
  };
  return {
    overlays,
    onSave: () => void save(),
    onDiscard() {
      run.discard();
      leave(goBack);
    },
    onPutAside: putAside,
  };
}
