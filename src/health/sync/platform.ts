import { client } from '@/core/api/client';
import { localDateOf, type LocalDate } from '@/core/localDate';
import { openHealthConnect } from '@/native/healthConnect';
import type { DemoStage, HealthConnect, RecordResult, RecordType } from '@/native/healthConnect/types';
import { appAlert } from '@/shell/dialog/appAlert';

export const HEALTH_PLATFORM_LABEL = 'Health Connect';

export type HealthAvailability = 'available' | 'needs-install' | 'unsupported';

const availabilityOf: Record<number, HealthAvailability> = { 3: 'available', 2: 'needs-install' };

const SESSIONS = 'ExerciseSession';
/** Data older than 30 days. */
export const HISTORY = 'ReadHealthDataHistory';
const CORE = [SESSIONS, 'Distance', 'HeartRate', 'Steps'] as const;
const EXTENDED = [
  'ElevationGained',
  'Weight',
  HISTORY,
  'BackgroundAccessPermission',
  'HeartRateVariabilityRmssd',
  'SleepSession',
  'RestingHeartRate',
] as const;

/** What the platform shows without it. */
export const FREE_DAYS = 30;

/** Whoever sees a record that old sees them all: not every phone tells whether `HISTORY` was granted. */
export const isProofOfHistory = (recordedAt: string, now = new Date()): boolean =>
  now.getTime() - Date.parse(recordedAt) > 35 * DAY_MS;

/** A read ends once it has this many. */
const MAX_RECORDS = 3000;
export const DAY_MS = 24 * 60 * 60 * 1000;
export const daysBefore = (moment: Date, days: number) => new Date(moment.getTime() - days * DAY_MS);

export const log = (line: string, ...details: unknown[]): void => console.log(`[HC] ${line}`, ...details);
export const messageOf = (error: unknown): string => (error instanceof Error ? error.message : String(error));

const stage: DemoStage = {
  get: async (path) => (await client.get(path)).data,
  post: async (path, body) => (await client.post(path, body)).data,
  ask: (title, message) =>
    new Promise((resolve) => {
      appAlert(title, message, [
        { text: "Don't allow", style: 'cancel', onPress: () => resolve(false) },
        { text: 'Allow', onPress: () => resolve(true) },
      ]);
    }),
};

/** For reading. Rejects where there is nothing to read from. */
export async function startPlatform(): Promise<HealthConnect> {
  const platform = await openHealthConnect(stage);
  if (!(await platform.initialize())) throw new Error(`${HEALTH_PLATFORM_LABEL} could not be started`);
  return platform;
}

export async function healthAvailability(): Promise<HealthAvailability> {
  try {
    const platform = await openHealthConnect(stage);
    return availabilityOf[await platform.getSdkStatus()] ?? 'unsupported';
  } catch {
    return 'unsupported';
  }
}

export async function grantedRecordTypes(platform: HealthConnect): Promise<ReadonlySet<string>> {
  try {
    return new Set((await platform.getGrantedPermissions()).map(({ recordType }) => recordType));
  } catch {
    return new Set();
  }
}

/** Whether the app may read runs, without which it has nothing to do here. */
export async function checkConnected(): Promise<boolean> {
  try {
    return (await grantedRecordTypes(await startPlatform())).has(SESSIONS);
  } catch {
    return false;
  }
}

type Permissions = Parameters<HealthConnect['requestPermission']>[0];
const toRead = (types: readonly string[]) =>
  types.map((recordType) => ({ accessType: 'read', recordType })) as Permissions;

/** Asks the person for access. False when there is none afterwards. */
export async function connectHealth(): Promise<boolean> {
  try {
    const platform = await startPlatform();
    try {
      await platform.requestPermission(toRead([...CORE, ...EXTENDED]));
    } catch (error) {
      log('full permission request rejected, retrying core set:', messageOf(error));
      await platform.requestPermission(toRead(CORE)).catch(() => {});
    }
    const granted = await grantedRecordTypes(platform);
    if (granted.has(HISTORY)) log('history permission granted — full backfill enabled');
    else if (granted.has(SESSIONS)) log('connected without history — reads limited to 30 days');
    return granted.has(SESSIONS);
  } catch (error) {
    log('connect failed:', messageOf(error));
    return false;
  }
}

export const between = (start: Date, end: Date) => ({
  operator: 'between' as const,
  startTime: start.toISOString(),
  endTime: end.toISOString(),
});

/** Where they were in the world, as the platform has noted it. */
export type Zone = { totalSeconds: number } | null | undefined;

/** The day of an instant for whoever was there: after a flight, the phone's own day would be another one. */
export const dayIn = (zone: Zone, instant: string | number | Date): LocalDate =>
  zone
    ? new Date(new Date(instant).getTime() + zone.totalSeconds * 1000).toISOString().slice(0, 10)
    : localDateOf(new Date(instant));

/** The newest first: where there are too many, the oldest are left out. */
export async function readRecords<T extends RecordType>(
  platform: HealthConnect,
  type: T,
  start: Date,
  end: Date,
): Promise<RecordResult<T>[]> {
  const found: RecordResult<T>[] = [];
  let pageToken: string | undefined;
  do {
    const options = { timeRangeFilter: between(start, end), ascendingOrder: false };
    const page = await platform.readRecords(type, pageToken ? { ...options, pageToken } : options);
    found.push(...page.records);
    pageToken = page.pageToken;
  } while (pageToken && found.length < MAX_RECORDS);
  return found;
}
