import { createAccountStore } from '@/core/accountStore';
import { ApiRequestError } from '@/core/api/apiRequest';
import { reasonOf } from '@/core/api/apiError';
import { client } from '@/core/api/client';
import { persist } from '@/core/api/persist';
import { localToday, type LocalDate } from '@/core/localDate';
import { openUrl } from '@/native/openUrl';

import { isRecent } from '../isRecent';
import { createOwnedCopy } from '../ownedCopy';
import { allowInSettings, askForAccess } from './askForAccess';
import { importRuns, importWeights, importWellness, type Post } from './imports';
import { healthAvailability, isProofOfHistory, log, type HealthAvailability } from './platform';
import { ACCESS_REFUSED, resultText } from './resultText';
import { fetchRecentRuns } from './runs';
import { fetchTodaySteps } from './steps';
import { fetchRecentWeights } from './weights';
import { fetchRecentWellness } from './wellness';

interface HealthState {
  /** The phone has a health platform that can be read. */
  available: boolean;
  availability: HealthAvailability;
  /** The person has switched the sync on, and the platform is available. */
  enabled: boolean;
  /** All that the platform has kept is in the account; from then on the last month is enough. */
  historyImported: boolean;
  syncing: boolean;
  /** The person is being asked for access. */
  pendingConnect: boolean;
  /** When the last sync that went through has ended, in ISO 8601. */
  lastSyncAt: string | null;
  /** For the settings, as it stands. It begins with "Imported" when there were new runs, and only then. */
  lastResult: string | null;
  /** Null until the platform has told. */
  todaySteps: number | null;
}

/** None of them rejects. */
interface HealthActions {
  /** Finds out whether there is a platform, and whether this account has switched the sync on. */
  load(): Promise<void>;
  /** On: asks for access and brings the whole history. */
  setEnabled(enabled: boolean): Promise<void>;
  /** Switches it on by way of the platform's settings, for whoever has refused access for good. */
  enableInSettings(): Promise<void>;
  /** Brings runs, weights and nights into the account, at most every ten minutes unless forced. */
  syncNow(force?: boolean): Promise<void>;
  refreshSteps(): Promise<void>;
  /** Leads to the platform's page in the app store. */
  installHealthConnect(): Promise<void>;
}

/** As it is kept on the device. */
interface HealthSyncState {
  enabled: boolean;
  lastSyncAt: string | null;
  historyImportedV2: boolean;
}

const copy = createOwnedCopy('healthSync.v1', 'healthSync.owner');

async function readCopy(): Promise<HealthSyncState | null> {
  try {
    const stored = JSON.parse((await copy.read()) ?? 'null') as Partial<HealthSyncState> | null;
    if (typeof stored !== 'object' || !stored) return null;
    const lastSyncAt = typeof stored.lastSyncAt === 'string' ? stored.lastSyncAt : null;
    return { enabled: !!stored.enabled, lastSyncAt, historyImportedV2: !!stored.historyImportedV2 };
  } catch {
    return null;
  }
}

const PAUSE_MS = 10 * 60 * 1000;
/** A request that hangs would hold up every later sync. */
const TIMEOUT_MS = 30_000;
const HISTORY_DAYS = { runs: 365, weights: 365, wellness: 90 };
const RECENT_DAYS = { runs: 30, weights: 30, wellness: 30 };

const APP = 'com.google.android.apps.healthdata';
const APP_STORE = `market://details?id=${APP}&url=healthconnect%3A%2F%2Fonboarding`;
const APP_STORE_PAGE = `https://play.google.com/store/apps/details?id=${APP}`;

const initial: HealthState = {
  available: false,
  availability: 'unsupported',
  enabled: false,
  historyImported: false,
  syncing: false,
  pendingConnect: false,
  lastSyncAt: null,
  lastResult: null,
  todaySteps: null,
};

export const useHealthStore = createAccountStore<HealthState, HealthActions>(initial, ({ get, set, isCurrent }) => {
  let switches = 0;

  const keep = async () => {
    if (!isCurrent()) return;
    const { enabled, lastSyncAt, historyImported } = get();
    await copy.write(JSON.stringify({ enabled, lastSyncAt, historyImportedV2: historyImported }));
  };

  /** What was read for one account must not reach the next one. */
  const post: Post = async (path, body) => {
    if (!isCurrent()) throw new Error('The signed-in account has changed.');
    return (await persist(() => client.post(path, body, { timeout: TIMEOUT_MS }))).data;
  };

  let stepsCountedOn: LocalDate | undefined;
  /** What the platform doesn't say stays as it was earlier today. */
  const readSteps = async () => {
    const steps = await fetchTodaySteps();
    const today = localToday();
    if (steps === null) return stepsCountedOn === today ? get().todaySteps : null;
    stepsCountedOn = today;
    return steps;
  };

  /** Whether all of it is in the account now. */
  const hasGoneThrough = (importing: Promise<void>) =>
    importing.then(
      () => true,
      () => false,
    );

  const sync = async () => {
    const isHistory = !get().historyImported;
    const days = isHistory ? HISTORY_DAYS : RECENT_DAYS;
    const { runs, fullHistory } = await fetchRecentRuns(days.runs);
    const lastResult = resultText({ found: runs.length, isHistory, ...(await importRuns(post, runs)) });
    const weights = await fetchRecentWeights(days.weights);
    const hasWeights = await hasGoneThrough(importWeights(post, weights));
    const nights = await fetchRecentWellness(days.wellness);
    const hasNights = await hasGoneThrough(importWellness(post, nights));
    const wasAllThere = fullHistory || [...weights, ...nights].some(({ date }) => isProofOfHistory(date));
    const todaySteps = await readSteps();
    set({
      lastResult,
      todaySteps,
      lastSyncAt: new Date().toISOString(),
      historyImported: !isHistory || (wasAllThere && hasWeights && hasNights),
    });
    await keep();
  };

  const syncNow = async (force = false) => {
    const { enabled, lastSyncAt, syncing } = get();
    if (syncing || !enabled || (!force && isRecent(lastSyncAt, PAUSE_MS))) return;
    set({ syncing: true });
    try {
      await sync();
    } catch (error) {
      if (!isCurrent()) return;
      const reason = reasonOf(error, 'unknown error');
      log('sync failed:', reason, (error instanceof ApiRequestError && error.response?.data) || '');
      set({ lastResult: `Sync failed: ${reason}` });
    } finally {
      set({ syncing: false });
    }
  };

  const enable = async (getAccess: () => Promise<boolean>) => {
    if (get().pendingConnect) return;
    set({ pendingConnect: true });
    const hasAccess = await getAccess();
    set(
      hasAccess
        ? { pendingConnect: false, enabled: true, historyImported: false }
        : { pendingConnect: false, enabled: false, lastResult: ACCESS_REFUSED },
    );
    await keep();
    if (hasAccess && isCurrent()) await syncNow(true);
  };

  return {
    syncNow,

    async load() {
      const before = switches;
      const availability = await healthAvailability();
      const stored = await readCopy();
      const { enabled, historyImported, lastSyncAt, pendingConnect } = get();
      const available = availability === 'available';
      const found = { available, availability };
      // Screens load on each return to the app, also from the question for access.
      if (available && (enabled || pendingConnect || switches !== before)) {
        set({ ...found, lastSyncAt: lastSyncAt ?? stored?.lastSyncAt ?? null });
        return;
      }
      set({
        ...found,
        enabled: available && !!stored?.enabled,
        lastSyncAt: stored?.lastSyncAt ?? null,
        historyImported: stored?.historyImportedV2 ?? historyImported,
      });
    },

    async setEnabled(wanted) {
      switches += 1;
      if (wanted) return enable(askForAccess);
      // From now on nobody counts them.
      set({ enabled: false, todaySteps: null });
      await keep();
    },
    async enableInSettings() {
      switches += 1;
      await enable(allowInSettings);
    },

    async refreshSteps() {
      if (get().enabled) set({ todaySteps: await readSteps() });
    },

    async installHealthConnect() {
      await openUrl(APP_STORE)
        .catch(() => openUrl(APP_STORE_PAGE))
        .catch(() => {});
    },
  };
});

/** For whatever brings the person back: takes up the sync where this account has switched it on. */
export async function syncIfEnabled(): Promise<void> {
  const { load, syncNow } = useHealthStore.getState();
  await load();
  await syncNow();
}

/** Calls `listener` whenever a sync has gone through, with how things are now and were before. Gives what ends it. */
export const onSynced = (listener: (now: HealthState, before: HealthState) => void): (() => void) =>
  useHealthStore.subscribe((now, before) => {
    if (before.syncing && now.lastSyncAt !== before.lastSyncAt) listener(now, before);
  });
