import { now } from '../../clock';
import type { Data } from '../../data';
import { deletePost, postOfRun } from '../feed/posts';
import { notify } from '../notifications/records';
import { deletedImports, NEW_RUN, runs, type RunRow } from './records';

/** What is sent of a run; what is missing is as `NEW_RUN` has it. */
export type GivenRun = Partial<RunRow> & Pick<RunRow, 'date' | 'distanceM' | 'durationS'>;

/** Two devices never measure quite the same. */
const isClose = (a: number, b: number) => Math.abs(a - b) <= 0.1 * Math.max(a, b);

const isSameRun = (run: GivenRun, other: GivenRun) =>
  run.date === other.date && isClose(run.distanceM, other.distanceM) && isClose(run.durationS, other.durationS);

/** A run that its runner saves. When their watch has told of it already, the two become one. */
export function saveRun(data: Data, personId: number, given: GivenRun): { run: Readonly<RunRow>; merged: boolean } {
  const table = data.table(runs);
  const imported = table.find((run) => run.personId === personId && !run.isLogged && isSameRun(run, given));
  if (!imported) return { run: table.insert({ ...NEW_RUN, ...given, personId, createdAt: now() }), merged: false };
  return {
    run: table.update(imported.id, { ...given, ...onlyMeasured(imported, given), isLogged: true }),
    merged: true,
  };
}

/** Takes a run from the health platform, which sends the same ones at every sync. Undefined when it is known. */
export function importRun(data: Data, personId: number, given: GivenRun & Pick<RunRow, 'externalId'>) {
  const table = data.table(runs);
  const isThis = (one: { personId: number; externalId: string }) =>
    one.personId === personId && one.externalId === given.externalId;
  if (table.find(isThis) || data.table(deletedImports).find(isThis)) return undefined;

  const logged = table.find((run) => run.personId === personId && run.externalId === '' && isSameRun(run, given));
  if (!logged) {
    return table.insert({ ...NEW_RUN, ...given, source: 'health', isLogged: false, personId, createdAt: now() });
  }
  table.update(logged.id, { ...onlyMeasured(given, logged), externalId: given.externalId });
  return undefined;
}

/** What a watch has measured and the runner's own record of the same run lacks. */
function onlyMeasured(watch: GivenRun, own: GivenRun): Partial<RunRow> {
  return {
    avgHr: own.avgHr ?? watch.avgHr ?? null,
    splits: own.splits?.length ? own.splits : (watch.splits ?? []),
    route: own.route?.length ? own.route : (watch.route ?? []),
    elevationGainM: own.elevationGainM || watch.elevationGainM || 0,
    // Its way can still be fetched from the watch.
    source: own.source === 'gps' ? 'gps' : (watch.source ?? 'health'),
  };
}

/** The runner hears of what came in by itself, and can share it from there. */
export function tellOfRun(data: Data, { id, personId, runType, distanceM }: Readonly<RunRow>): void {
  const kind = runType === 'walk' ? 'walk' : 'run';
  notify(data, {
    personId,
    type: 'activity_complete',
    targetType: 'run',
    targetId: id,
    title: `Well done! Your ${kind} of ${(distanceM / 1000).toFixed(1)} km is here.`,
  });
}

/** Its post goes with it. */
export function removeRun(data: Data, uploadDir: string, { id, personId, externalId }: Readonly<RunRow>): void {
  const post = postOfRun(data, id);
  if (post) deletePost(data, uploadDir, post);
  data.table(runs).remove(id);
  if (externalId) data.table(deletedImports).insert({ personId, externalId });
}
