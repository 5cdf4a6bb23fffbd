import { keyValue } from '@/native/keyValue';

import { keyFor, RECOVERY_BACKFILL_CURSOR, RECOVERY_BACKFILL_INCOMPLETE } from '../../device/storageKeys';

/** How far the walk through the history has come for one epoch of the vault. It outlives the app. */
export function progressOf(userId: number, epoch: number) {
  const cursor = keyFor(RECOVERY_BACKFILL_CURSOR, `${userId}:${epoch}`);
  const incomplete = keyFor(RECOVERY_BACKFILL_INCOMPLETE, `${userId}:${epoch}`);
  return {
    /** Where the next page begins; null at the start. */
    cursor: () => keyValue.getItem(cursor),
    moveTo: (next: string | null) => (next ? keyValue.setItem(cursor, next) : keyValue.removeItem(cursor)),
    /** "failed": some messages could not be opened here, and the keys of earlier epochs have to stay. */
    mark: () => keyValue.getItem(incomplete),
    setMark: (mark: '1' | 'failed') => keyValue.setItem(incomplete, mark),
    complete: () => keyValue.removeItem(incomplete),
  };
}

export type Progress = ReturnType<typeof progressOf>;
