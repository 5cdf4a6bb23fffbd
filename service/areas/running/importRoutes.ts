import type { Area } from '../../area';
import { addDays, dayOf, now } from '../../clock';
import { raiseLevel } from '../leagues/levels';
import { newRecords } from './bests';
import { runsOf } from './records';
import { readWatchRuns } from './runInput';
import { importRun, tellOfRun } from './saving';

export const area: Area = {
  routes(app, { data }) {
    app.post('/api/running/runs/import/', (request) => {
      const before = runsOf(data, request.viewer.id);
      const created = readWatchRuns(request.body).flatMap((run) => importRun(data, request.viewer.id, run) ?? []);
      // The first sync brings months of history: only what was run just now is news.
      const yesterday = addDays(dayOf(now()), -1);
      for (const run of created) if (run.date >= yesterday) tellOfRun(data, run);
      if (created.length > 0) raiseLevel(data, request.viewer);
      return { created: created.length, newPrs: newRecords(before, created) };
    });
  },
};
