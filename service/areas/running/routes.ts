/*
 * Serves the running history of the signed-in viewer: the list, one run, the summary, and adding,
 * completing and deleting runs. Bodies are checked by the readers of `runInput`; new and deleted
 * runs go through `saving`, while a patch updates the table directly. A route that names a run
 * goes through one ownership check first, and whole runs leave through `runRecord`, which adds
 * what is derived.
 */
import type { Area } from '../../area';
import { addDays, dayOf, now } from '../../clock';
import { number, oneOf, optional, record } from '../../input';
import { Refusal } from '../../refusal';
import { raiseLevel } from '../leagues/levels';
import { newRecords } from './bests';
import { seedRunning } from './demo/seed';
import { goalOf } from './goals';
import { mapPreviewOf } from './pictures';
import { paceOf, runs, runsOf, shoes, type RunRow } from './records';
import { readLoggedRun, readCourse } from './runInput';
import { removeRun, saveRun } from './saving';
import { summarize } from './summary';

const readQuery = record({
  days: optional(number({ min: 1, max: 100_000, whole: true }), undefined),
  route: optional(oneOf('whole', 'outline'), 'whole'),
});

/**
 * Keeps `personId`, `isLogged` and `createdAt` out of the answer. Pace and map preview are derived
 * from the row, so they follow a patched route or a merged distance.
 */
function runRecord({ personId, isLogged, createdAt, ...run }: Readonly<RunRow>) {
  return { ...run, paceSPerKm: paceOf(run), mapPreview: mapPreviewOf(run) };
}

/** Of the newest runs lists have a sketch of the way; of the others they only say where it was. */
const SKETCHED_DAYS = 31;
const SKETCH_POINTS = 60;

/**
 * Counts on the length check in `listRecord`. An older run keeps just its two ends, roughly
 * placed. A new one gets 60 points at even steps of the index: with 600 points the step is 599 /
 * 59, about 10.15, so points 0, 10, 20 and so on up to 599 are taken, both ends included.
 */
function sketch(route: RunRow['route'], isNew: boolean): RunRow['route'] {
  if (!isNew) return [route[0]!, route.at(-1)!].map(([latitude, longitude]) => [inCity(latitude), inCity(longitude)]);
  const step = (route.length - 1) / (SKETCH_POINTS - 1);
  return Array.from({ length: SKETCH_POINTS }, (_, index) => route[Math.round(index * step)]!);
}
/**
 * Two decimals of a degree are about a kilometre of latitude: 51.5074 becomes 51.51.
 */
const inCity = (degrees: number) => Math.round(degrees * 100) / 100;

/** What a list of outlines says of a run: all that a row shows. The rest comes with the run itself. */
function listRecord(run: Readonly<RunRow>, today: string) {
  const { id, date, distanceM, durationS, runType, avgHr, notes, source, environment, externalId, route, splits } = run;
  const figures = { id, date, distanceM, durationS, paceSPerKm: paceOf(run), runType, avgHr };
  const record = { ...figures, notes, source, environment, externalId, route, splits };
  // Dates compare as text. On 31 March the limit is 28 February, so a run of 1 March still counts
  // as new and one of 28 February doesn't.
  const isNew = date > addDays(today, -SKETCHED_DAYS);
  const isOutline = route.length > (isNew ? SKETCH_POINTS : 1);
  // A route short enough goes out unchanged and without `isOutline`. An empty one has to take this
  // way, because `sketch` reads its first and last point.
  return isOutline ? { ...record, route: sketch(route, isNew), splits: isNew ? splits : [], isOutline } : record;
}

export const area: Area = {
  after: ['people'],
  demo: ({ data }) => seedRunning(data),

  routes(app, { data, uploadDir }) {
    const table = data.table(runs);
    // A run of somebody else gets the same 404 as one that doesn't exist, so the answer doesn't
    // tell that the id is taken.
    const ownRun = ({ params, viewer }: { params: { id: string }; viewer: { id: number } }) => {
      const run = table.get(params.id);
      if (run?.personId !== viewer.id) throw new Refusal(404, 'This run does not exist.');
      return run;
    };

    app.get('/api/running/runs/', (request) => {
      const { days, route } = readQuery(request.query);
      const today = dayOf(now());
      const since = days === undefined ? '' : addDays(today, -days);
      const toRecord = route === 'outline' ? listRecord : runRecord;
      return runsOf(data, request.viewer.id, since).map((run) => toRecord(run, today));
    });

    app.get<{ Params: { id: string } }>('/api/running/runs/:id/', (request) => runRecord(ownRun(request)));

    app.get('/api/running/runs/summary/', ({ viewer }) =>
      summarize(runsOf(data, viewer.id), dayOf(now()), goalOf(data, viewer.id)),
    );

    app.post('/api/running/runs/', { config: { repeated: (answer) => ({ ...answer, merged: true }) } }, (request) => {
      const { shoe = null, ...given } = readLoggedRun(request.body);
      // Checked before anything is saved, so a refused shoe leaves no run behind.
      if (shoe !== null && data.table(shoes).get(shoe)?.personId !== request.viewer.id) {
        throw new Refusal(400, 'This shoe does not exist.');
      }
      const { run, merged } = saveRun(data, request.viewer.id, { ...given, shoeId: shoe });
      raiseLevel(data, request.viewer);
      // Read after saving, hence the new run is taken out again; otherwise it would compete with
      // itself for the records and could never be the first.
      const others = runsOf(data, request.viewer.id).filter((one) => one.id !== run.id);
      return { ...runRecord(run), newPrs: newRecords(others, [run]), merged, isFirstRun: others.length === 0 };
    });

    app.patch<{ Params: { id: string } }>('/api/running/runs/:id/', (request) =>
      runRecord(table.update(ownRun(request).id, readCourse(request.body))),
    );

    app.delete<{ Params: { id: string } }>('/api/running/runs/:id/', (request, reply) => {
      // Needs the row and not only the id: its `externalId` is remembered, so that the next sync
      // doesn't bring the run back.
      removeRun(data, uploadDir, ownRun(request));
      reply.code(204).send();
    });
  },
};
