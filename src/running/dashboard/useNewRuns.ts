import { useEffect } from 'react';

import { onActionDone } from '@/core/queue/state';
import { onSynced } from '@/health/sync/store';

import { saveLater, type RunAside } from '../unsaved/saveLater';
import { daysAgo, NEWEST_DAYS } from '../yearOfRuns';

/**
 * Calls `onNew` whenever runs have reached the account by themselves: from the watch, whoever began that sync, or from
 * this device, where they waited for a connection. Only seldom can there be others than the newest among them.
 */
export function useNewRuns(onNew: (about: { mayBeOld: boolean }) => void): void {
  useEffect(() => {
    const stops = [
      onSynced((now, before) => {
        if (now.lastResult?.startsWith('Imported')) onNew({ mayBeOld: !before.historyImported });
      }),
      onActionDone(({ kind, payload }) => {
        if (kind !== saveLater.kind) return;
        onNew({ mayBeOld: (payload as RunAside).request.date < daysAgo(NEWEST_DAYS) });
      }),
    ];
    return () => stops.forEach((stop) => stop());
  }, [onNew]);
}
