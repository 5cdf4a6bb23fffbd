import { keyValue } from '@/native/keyValue';

import { keyFor, RECOVERY_BACKFILL_CURSOR, RECOVERY_BACKFILL_INCOMPLETE } from '../../device/storageKeys';

/**
 * "1": the history has yet to be walked through. "failed": so far the walk has met messages that don't open here.
 * "done" and "unopenable" end it; the latter leaves such messages, and the keys of earlier epochs.
 */
type Mark = '1' | 'failed' | 'done' | 'unopenable';

/** How far the walk through the history has come for one epoch of the vault. It outlives the app. */
export function progressOf(userId: number, epoch: number) {
  const cursor = keyFor(RECOVERY_BACKFILL_CURSOR, `${userId}:${epoch}`);
  const mark = keyFor(RECOVERY_BACKFILL_INCOMPLETE, `${userId}:${epoch}`);
  const readMark = () => keyValue.getItem(mark) as Promise<Mark | null>;
  return {
    /** Where the next page begins; null at the start. */
    cursor: () => keyValue.getItem(cursor),
    moveTo: (next: string | null) => (next ? keyValue.setItem(cursor, next) : keyValue.removeItem(cursor)),
    mark: readMark,
    setMark: (next: Mark) => keyValue.setItem(mark, next),
    /** Also where there is no mark: earlier versions left none, neither at a setup nor at the end. */
    async isOver(): Promise<boolean> {
      const reached = await readMark();
      return reached === 'done' || reached === 'unopenable';
    },
  };
}

export type Progress = ReturnType<typeof progressOf>;
