import { startConnectivityTracking, subscribeConnectivity } from '../connectivity';
import { registerViewerFollower } from '../session/viewerCaches';
import { getActiveViewerScope } from '../session/viewer';
import { followStaging, pruneOrphanOutboxMedia } from './stagedMedia';
import { loadQueuedClientIds } from './storage';
import {
  getQueuedStagingIds,
  leadsOutbox,
  onOutboxReloaded,
  reloadOutboxForViewer,
  startOutboxAutoFlush,
} from './store';

const reconnectTasks = new Set<() => unknown>();

/**
 * `refresh` is called each time the device comes back online, after the queue has begun to send: the place to load again
 * what may have changed meanwhile.
 */
export function onReconnect(refresh: () => unknown): void {
  reconnectTasks.add(refresh);
}

async function tellReconnected(refresh: () => unknown): Promise<void> {
  try {
    await refresh();
  } catch (error) {
    console.warn('A refresh after the reconnect failed', error);
  }
}

async function pruneStagedMedia(): Promise<void> {
  if (getActiveViewerScope() === 'anonymous' || !leadsOutbox()) return;
  try {
    await pruneOrphanOutboxMedia([...(await loadQueuedClientIds()), ...getQueuedStagingIds()]);
  } catch {
    // Without knowing what is queued nothing may be deleted. The next start tries again.
  }
}

/**
 * Starts what keeps the app useful without a connection. The owners of queued actions must have registered their
 * handlers by then. Gives a function that ends it.
 */
export function bootstrapOfflineSocial(): () => void {
  const stops = [
    startConnectivityTracking(),
    startOutboxAutoFlush(),
    subscribeConnectivity((online) => {
      if (online) for (const refresh of reconnectTasks) void tellReconnected(refresh);
    }),
    followStaging(),
    onOutboxReloaded(() => void pruneStagedMedia()),
  ];
  // Opens the queue at once when the viewer is known already.
  registerViewerFollower(reloadOutboxForViewer);
  return () => {
    for (const stop of stops.reverse()) stop();
  };
}
