/*
 * Answers a phone's two requests: one reads health records, the other grants record types. Records
 * are worked out anew for each read and then cut down to the granted types and a span of time. The
 * grants live in the demoWatches table, where the second request adds to them and the first looks
 * them up. Reading never creates a watch, so somebody without one gets an empty answer until they
 * grant something.
 */
import type { Area } from '../../area';
import { dayOf, now } from '../../clock';
import { listOf, oneOf, optional, record } from '../../input';
import { seedWatches, syncWatches } from './demo';
import { phoneRecords, type HealthRecords } from './healthConnect';
import { connectedWatch, demoWatches, watchOf, type DemoWatch } from './records';

const SDK_AVAILABLE = 3;
const HISTORY = 'ReadHealthDataHistory';
/**
 * Serves both as the check on incoming types and as the default when a request names none.
 */
const TYPES = [
  'ExerciseSession',
  'Distance',
  'HeartRate',
  'Steps',
  'ElevationGained',
  'Weight',
  HISTORY,
  'BackgroundAccessPermission',
  'HeartRateVariabilityRmssd',
  'SleepSession',
  'RestingHeartRate',
] as const;
const DAYS_WITHOUT_HISTORY = 30;

const readAccess = record({ accessType: oneOf('read'), recordType: oneOf(...TYPES) });
const readWanted = record({
  permissions: optional(
    listOf((value) => readAccess(value).recordType),
    [...TYPES],
  ),
});

const permissionsOf = ({ granted }: DemoWatch) =>
  granted.map((recordType) => ({ accessType: 'read' as const, recordType }));

/** What has happened by now, of the kinds that the app may read and as far back. */
function readable(records: HealthRecords, { granted }: DemoWatch): HealthRecords {
  // The history type has no records of its own here; it stretches the reach from 30 to 3650 days.
  const [latest, days] = [now(), granted.includes(HISTORY) ? 3650 : DAYS_WITHOUT_HISTORY];
  const oldest = new Date(Date.parse(latest) - days * 24 * 60 * 60 * 1000).toISOString();
  const kinds = Object.entries(records).filter(([type]) => granted.includes(type));
  return Object.fromEntries(
    kinds.map(([type, list]) => [
      type,
      list.filter((one) => {
        // A record with a span must lie wholly inside the window: a session that ends at 08:00
        // isn't shown at 07:30.
        const [start, end] = 'time' in one ? [one.time, one.time] : [one.startTime, one.endTime];
        return start >= oldest && end <= latest;
      }),
    ]),
  );
}

/** A browser has no Health Connect. This plays a phone with a watch for the person who is signed in. */
export const area: Area = {
  after: ['people', 'running', 'workouts'],
  demo: ({ data }) => seedWatches(data),

  routes(app, { data }) {
    // Runs once, while the routes are set up, and not at each request.
    syncWatches(data);

    app.get('/api/demo/health-connect/', ({ viewer }) => {
      const watch = watchOf(data, viewer);
      if (!watch) return { sdkStatus: SDK_AVAILABLE, granted: [], records: {} };
      const records = phoneRecords(watch, dayOf(now()));
      return { sdkStatus: SDK_AVAILABLE, granted: permissionsOf(watch), records: readable(records, watch) };
    });

    app.post('/api/demo/health-connect/permissions/', ({ body, viewer }) => {
      // Read before the watch is looked up, so a refused body creates none.
      const { permissions } = readWanted(body);
      const { granted, id } = connectedWatch(data, viewer);
      // The union keeps earlier grants and drops repeats: SleepSession plus SleepSession and
      // Weight gives two types.
      const all = [...new Set([...granted, ...permissions])];
      return { granted: permissionsOf(data.table(demoWatches).update(id, { granted: all })) };
    });
  },
};
