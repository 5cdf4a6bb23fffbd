import type { DemoStage, HealthConnect, RoutePointInTime } from './types';

const PHONE = '/api/demo/health-connect/';
const AVAILABLE = 3;

/** A record of any type: each has some of these. */
interface DemoRecord {
  metadata?: { id?: string };
  time?: string;
  startTime?: string;
  endTime?: string;
  count?: number;
  distance?: { inMeters: number };
  elevation?: { inMeters: number };
  samples?: { time: string; beatsPerMinute: number }[];
  exerciseRoute?: { route: RoutePointInTime[] };
}

interface DemoPhone {
  sdkStatus: number;
  granted: Awaited<ReturnType<HealthConnect['getGrantedPermissions']>>;
  records: Record<string, DemoRecord[]>;
}

type Span = [start: number, end: number];

const startOf = ({ startTime, time }: DemoRecord) => Date.parse(startTime ?? time ?? '');
const spanOf = ({ startTime = '', endTime = '' }: DemoRecord): Span => [Date.parse(startTime), Date.parse(endTime)];

function toSpan(filter: { startTime?: string; endTime?: string }): Span {
  return [
    filter.startTime ? Date.parse(filter.startTime) : -Infinity,
    filter.endTime ? Date.parse(filter.endTime) : Infinity,
  ];
}

/** A record that lies only partly within the span counts for that part. */
function totalWithin([start, end]: Span, records: DemoRecord[], valueOf: (record: DemoRecord) => number | undefined) {
  return records.reduce((total, record) => {
    const [from, to] = spanOf(record);
    const shared = Math.min(end, to) - Math.max(start, from);
    return shared > 0 ? total + ((valueOf(record) ?? 0) * shared) / (to - from) : total;
  }, 0);
}

function averagePulse([start, end]: Span, records: DemoRecord[]): number {
  const beats = records
    .flatMap(({ samples = [] }) => samples)
    .filter(({ time }) => Date.parse(time) >= start && Date.parse(time) < end)
    .map(({ beatsPerMinute }) => beatsPerMinute);
  return beats.length > 0 ? beats.reduce((sum, one) => sum + one, 0) / beats.length : 0;
}

/** Once it has answered, it counts as there: a phone doesn't lose its platform with its reception. */
let hasAnswered = false;

/** The library's functions over a phone that the server plays. It is looked at once, since a sync reads it many times. */
export function playPhone({ get, post, ask }: DemoStage): HealthConnect {
  let seen: Promise<DemoPhone> | undefined;
  const look = () => (seen ??= get(PHONE) as Promise<DemoPhone>);
  const recordsOf = async (type: string) => (await look()).records[type] ?? [];

  const phone = {
    async getSdkStatus() {
      if (hasAnswered) return AVAILABLE;
      const { sdkStatus } = await look();
      hasAnswered = sdkStatus === AVAILABLE;
      return sdkStatus;
    },
    initialize: async () => (await look()).sdkStatus === AVAILABLE,
    getGrantedPermissions: async () => (await look()).granted,

    async requestPermission(permissions: object[]) {
      const agrees = await ask(
        'Connect the demo watch?',
        "A browser can't read Health Connect, so this is a demo watch with made-up runs, nights and weights. They would be imported into your account.",
      );
      if (!agrees) return (await look()).granted;
      const { granted } = (await post(`${PHONE}permissions/`, { permissions })) as Pick<DemoPhone, 'granted'>;
      // Now there is more to read.
      seen = undefined;
      return granted;
    },

    async readRecords(type: string, options: Parameters<HealthConnect['readRecords']>[1]) {
      const { timeRangeFilter, ascendingOrder = true, pageSize = 1000, pageToken = '0' } = options;
      const [start, end] = toSpan(timeRangeFilter);
      const found = (await recordsOf(type))
        .filter((record) => startOf(record) >= start && startOf(record) < end)
        .sort((one, other) => (startOf(one) - startOf(other)) * (ascendingOrder ? 1 : -1));
      const next = Number(pageToken) + pageSize;
      return {
        records: found.slice(Number(pageToken), next),
        pageToken: next < found.length ? String(next) : undefined,
      };
    },

    async aggregateRecord({ recordType, timeRangeFilter }: Parameters<HealthConnect['aggregateRecord']>[0]) {
      const span = toSpan(timeRangeFilter);
      const records = await recordsOf(recordType);
      return {
        BPM_AVG: averagePulse(span, records),
        COUNT_TOTAL: Math.round(totalWithin(span, records, ({ count }) => count)),
        DISTANCE: { inMeters: totalWithin(span, records, ({ distance }) => distance?.inMeters) },
        ELEVATION_GAINED_TOTAL: { inMeters: totalWithin(span, records, ({ elevation }) => elevation?.inMeters) },
      };
    },

    async requestExerciseRoute(recordId: string) {
      const session = (await recordsOf('ExerciseSession')).find(({ metadata }) => metadata?.id === recordId);
      const agrees = session && (await ask('Share the route?', 'The demo watch has recorded where this was.'));
      if (!agrees) throw new Error('The route was refused');
      return session.exerciseRoute?.route ?? [];
    },
  };
  // The library's types give each record type its own answer; here they all come from the same lists.
  return phone as unknown as HealthConnect;
}
