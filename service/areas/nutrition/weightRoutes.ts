/*
 * Serves a person's weigh-ins: lists them, takes one typed by hand and takes batches from a
 * device. Both ways of writing end in keepWeighIns and differ in isTyped, which lets a typed
 * weight outlast an imported one for the same day. Requests may use snake case, answers are in
 * camel case.
 */
import type { Area } from '../../area';
import { addDays, dayOf, now } from '../../clock';
import { inCamelCase, listOf, number, optional, record } from '../../input';
import { pastDay } from '../running/clientDate';
import { keepWeighIns, weighInsOf, type WeighIn } from './records';

const weightKg = number({ min: 20, max: 400 });
const readTyped = record({ weightKg, date: optional(pastDay, undefined) });
const readMeasured = record({ weightKg, date: pastDay });
const readBatch = record({ weights: listOf((value) => readMeasured(inCamelCase(value)), { max: 200 }) });
const readPeriod = record({ days: optional(number({ min: 1, max: 10_000, whole: true }), 90) });

const weighInRecord = ({ date, id, weightKg: kg }: Readonly<WeighIn>) => ({ id, date, weightKg: kg });

export const area: Area = {
  routes(app, { data }) {
    app.get('/api/nutrition/weight/', ({ query, viewer }) => {
      const { days } = readPeriod(query);
      // Today counts as one of the days, so 90 begins 89 days back and 1 begins today. The rows
      // come oldest first and are turned round for the answer.
      return weighInsOf(data, viewer.id, addDays(dayOf(now()), 1 - days))
        .toReversed()
        .map(weighInRecord);
    });

    app.post('/api/nutrition/weight/', ({ body, viewer }, reply) => {
      const { date = dayOf(now()), weightKg: kg } = readTyped(inCamelCase(body));
      keepWeighIns(data, viewer.id, [{ date, weightKg: kg, isTyped: true }]);
      reply.code(201);
      // The period is open towards today, so for an earlier date later weigh-ins follow; the first
      // is the one just kept.
      return weighInRecord(weighInsOf(data, viewer.id, date)[0]!);
    });

    app.post('/api/nutrition/weight/import/', ({ body, viewer }) => {
      const { weights } = readBatch(body);
      keepWeighIns(
        data,
        viewer.id,
        weights.map((one) => ({ ...one, isTyped: false })),
      );
      // Counts what was sent, including weights that gave way to a typed one.
      return { imported: weights.length };
    });
  },
};
