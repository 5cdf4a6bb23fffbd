/*
 * Turns the state of the health sync into one line of text, where the first matching case wins.
 */
import { clockTime } from '@/core/format';
import { HEALTH_PLATFORM_LABEL } from '@/health/sync/platform';
import { ACCESS_REFUSED } from '@/health/sync/resultText';

interface SyncState {
  enabled: boolean;
  syncing: boolean;
  pendingConnect: boolean;
  lastSyncAt: string | null;
  lastResult: string | null;
}

/** How the sync with the watch stands. */
export function syncDescription({ enabled, syncing, pendingConnect, lastSyncAt, lastResult }: SyncState): string {
  if (pendingConnect) return `Waiting for ${HEALTH_PLATFORM_LABEL}…`;
  if (enabled && syncing) return 'Syncing…';
  // The last result takes the place of "Connected": "Already up to date · last sync 9:05 AM".
  if (enabled) return `${lastResult ?? 'Connected'}${lastSyncAt ? ` · last sync ${clockTime(lastSyncAt)}` : ''}`;
  // With the sync off, other results give way to the invitation below.
  if (lastResult === ACCESS_REFUSED) return lastResult;
  return 'Import watch runs and steps (Mi Fitness, Apple Watch, Samsung Health…)';
}
