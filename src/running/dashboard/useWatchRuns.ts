import { useEffect } from 'react';

import { useHealthStore } from '@/health/sync/store';

/** Calls `onImported` whenever runs from the watch have reached the account, whoever began that sync. */
export function useWatchRuns(onImported: () => void): void {
  useEffect(
    () =>
      useHealthStore.subscribe((now, before) => {
        const hasSynced = now.lastSyncAt !== before.lastSyncAt && before.syncing;
        if (hasSynced && now.lastResult?.startsWith('Imported')) onImported();
      }),
    [onImported],
  );
}
