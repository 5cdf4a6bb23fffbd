/*
 * Runs made-up logs through the whole chain: history points, the first metric offered for them,
 * then the number and unit of the first point.
 */
import { historyPointFrom } from '../../progressRecords';
import { getValue, metricsOf, unitFor, writeValue } from './metrics';

/**
 * Twelve reps without any weight; each case overrides only what it is about.
 */
const log = { estimated1rm: 0, maxWeightKg: 0, totalVolumeKg: 0, bestReps: 12 };

test.each([
  ['an exercise with weights, also where some logs have none', [log, { ...log, maxWeightKg: 20 }], '0.0 kg'],
  ['pull-ups', [log], '12 reps'],
  ['the first pull-up', [{ ...log, bestReps: 1 }], '1 rep'],
  ['a plank', [{ ...log, isTimed: true }], '12 sec'],
  ['a plank with a plate', [{ ...log, isTimed: true, maxWeightKg: 20, estimated1rm: 28 }], '12 sec'],
])('of %s it shows first what can grow', (_, answers, shown) => {
  // In the first case the weightless log is the one read: the 20 kg of the other log alone turns
  // its text from reps into "0.0 kg".
  const points = answers.map(historyPointFrom);
  const [metric] = metricsOf(points);
  const value = getValue(points[0]!, metric!);
  expect(`${writeValue(value, metric!)} ${unitFor(value, metric!)}`).toBe(shown);
});
