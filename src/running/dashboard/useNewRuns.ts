import { useEffect } from 'react';

import { onActionDone } from '@/core/queue/state';
import { useHealthStore } from '@/health/sync/store';

import { saveLater } from '../unsaved/saveLater';

/**
 * Calls `onNew` whenever runs have reached the account by themselves: from the watch, whoever began that sync, or from
 * this device, where they waited for a connection.
 */
export function useNewRuns(onNew: () => void): void {
  useEffect(() => {
    const stops = [
      useHealthStore.subscribe((now, before) => {
        const hasSynced = now.lastSyncAt !== before.lastSyncAt && before.syncing;
        if (hasSynced && now.lastResult?.startsWith('Imported')) onNew();
      }),
      onActionDone(({ kind }) => {
        if (kind === saveLater.kind) onNew();
      }),
    ];
    return () => stops.forEach((stop) => stop());
  }, [onNew]);
}
