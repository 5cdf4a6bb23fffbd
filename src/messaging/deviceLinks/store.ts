import { createAccountStore } from '@/core/accountStore';
import { client } from '@/core/api/client';
import { getExistingInstallationId } from '@/core/installation';

import { isDeviceLinkRealtimeEvent, normalizePendingDeviceLinks, type PendingDeviceLinkSummary } from './records';

interface DeviceLinkState {
  /** Whose requests these are. */
  viewerUserId: number | null;
  /** New devices that wait for the user's decision, newest first. */
  pendingRequests: PendingDeviceLinkSummary[];
  loading: boolean;
  lastSyncedAt: number | null;
  /** Why the last refresh failed. What was known before stays. */
  syncError: string | null;
}

interface DeviceLinkActions {
  /** Never rejects. Asked while it runs, it asks the server once more afterwards. */
  refresh(userId: number): Promise<void>;
  /** Whether the event is about device links, and thereby dealt with. */
  applyRealtimeEvent(event: unknown, userId: number): boolean;
  reset(): void;
}

const initial: DeviceLinkState = {
  viewerUserId: null,
  pendingRequests: [],
  loading: false,
  lastSyncedAt: null,
  syncError: null,
};

const UNAVAILABLE = 'Device-link requests are temporarily unavailable.';

interface Refresh {
  isAskedAgain: boolean;
  done: Promise<void>;
}

export const useDeviceLinkStore = createAccountStore<DeviceLinkState, DeviceLinkActions>(initial, ({ get, set }) => {
  let running: Refresh | undefined;

  const fetchRequests = async (): Promise<Partial<DeviceLinkState>> => {
    try {
      const [{ data }, currentInstallationId] = await Promise.all([
        client.get('/api/messages/e2ee/device-links/'),
        getExistingInstallationId().catch(() => null),
      ]);
      const pendingRequests = normalizePendingDeviceLinks(data, { currentInstallationId });
      return { pendingRequests, lastSyncedAt: Date.now(), syncError: null };
    } catch (error) {
      return { syncError: (error instanceof Error && error.message) || UNAVAILABLE };
    }
  };

  /** Another user's refresh, or a reset, takes the place of one that runs: that one then writes nothing. */
  const run = async (refresh: Refresh) => {
    do {
      refresh.isAskedAgain = false;
      const found = await fetchRequests();
      if (running !== refresh) return;
      set(found);
    } while (refresh.isAskedAgain);
    running = undefined;
    set({ loading: false });
  };

  return {
    refresh: (userId) => {
      if (!Number.isFinite(userId) || userId <= 0) return Promise.resolve();
      if (get().viewerUserId !== userId) {
        running = undefined;
        set({ ...initial, viewerUserId: userId });
      }
      if (running) {
        running.isAskedAgain = true;
        return running.done;
      }
      set({ loading: true });
      const refresh: Refresh = { isAskedAgain: false, done: Promise.resolve() };
      running = refresh;
      refresh.done = run(refresh);
      return refresh.done;
    },
    applyRealtimeEvent: (event, userId) => {
      if (!isDeviceLinkRealtimeEvent(event)) return false;
      void get().refresh(userId);
      return true;
    },
    reset: () => {
      running = undefined;
      set(initial);
    },
  };
});
