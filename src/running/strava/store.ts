import { createAccountStore } from '@/core/accountStore';
import { client } from '@/core/api/client';
import { persist } from '@/core/api/persist';
import { openUrl } from '@/native/openUrl';

interface StravaState {
  /** The server offers the link. */
  configured: boolean;
  connected: boolean;
  /** Empty when there is none. */
  athleteName: string;
  loading: boolean;
  connecting: boolean;
}

interface StravaActions {
  /** Never rejects: without an answer everything stays as it is. */
  load(): Promise<void>;
  /**
   * Leads out of the app to where the runner allows the link, and says whether it did. The link itself is known with a
   * later `load`.
   */
  connect(): Promise<boolean>;
  /** Rejects when the server keeps the link; it then stays `connected`, as runs go on coming. */
  disconnect(): Promise<void>;
}

interface StravaStatus {
  configured?: unknown;
  connected?: unknown;
  athleteName?: unknown;
}

const textOf = (value: unknown): string => String(value || '');

/** The link through which the runs of the runner's watch arrive. */
export const useStravaStore = createAccountStore<StravaState, StravaActions>(
  { configured: false, connected: false, athleteName: '', loading: false, connecting: false },
  ({ get, set, isCurrent }) => ({
    async load() {
      const before = get();
      set({ loading: true });
      try {
        const { data } = await client.get<StravaStatus>('/api/strava/status/');
        set({ configured: Boolean(data.configured) });
        // An answer that was on its way while the link was removed still has it.
        if (get().connected === before.connected) {
          set({ connected: Boolean(data.connected), athleteName: textOf(data.athleteName) });
        }
      } catch {
        // What was known stays.
      }
      set({ loading: false });
    },

    async connect() {
      set({ connecting: true });
      try {
        const { data } = await client.post<{ authorizeUrl?: unknown } | null>('/api/strava/connect/');
        const url = textOf(data?.authorizeUrl);
        if (!url || !isCurrent()) return false;
        await openUrl(url);
        return true;
      } catch {
        return false;
      } finally {
        set({ connecting: false });
      }
    },

    async disconnect() {
      await persist(() => client.post('/api/strava/disconnect/'));
      set({ connected: false, athleteName: '' });
    },
  }),
);
