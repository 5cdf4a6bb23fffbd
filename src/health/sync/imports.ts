/*
 * Turns runs, weights and wellness days read from the phone into the field names the server
 * expects, and posts them with a `post` that the caller supplies. Each exported function maps its
 * records first and then hands the list to one shared helper, which sends it slice by slice. Only
 * the answers about runs are read, for their counts. A rejection from `post` passes through to the
 * caller.
 */
import { HEALTH_PLATFORM_LABEL } from './platform';
import type { HealthRun, HealthWeight, HealthWellnessDay } from './records';

const RUNS = '/api/running/runs/import/';
const WEIGHTS = '/api/nutrition/weight/import/';
const WELLNESS = '/api/wellness/import/';
const MAX_ENTRIES = 200;

/** Gives the server's answer. */
export type Post = (path: string, body: object) => Promise<unknown>;

/** One after the other; the first that fails ends it. */
async function postInBatches(post: Post, path: string, name: string, entries: readonly object[]): Promise<unknown[]> {
  const answers = [];
  // An empty list sends no request at all; 250 entries go out as 200 and then 50. What was sent
  // before a failure is not taken back.
  for (let from = 0; from < entries.length; from += MAX_ENTRIES) {
    answers.push(await post(path, { [name]: entries.slice(from, from + MAX_ENTRIES) }));
  }
  return answers;
}

/** What the account has already stays as it is, so all of them can be sent each time. */
export async function importRuns(post: Post, runs: readonly HealthRun[]): Promise<{ created: number; newPrs: number }> {
  // The three fields taken out of `run` are left out of the entry when they are null, while
  // `avg_hr` is sent as null.
  const entries = runs.map(({ runType, steps, environment, ...run }) => ({
    external_id: run.externalId,
    date: run.date,
    distance_m: run.distanceM,
    duration_s: run.durationS,
    avg_hr: run.avgHr,
    elevation_gain_m: run.elevationGainM,
    ...(steps !== null && { steps }),
    ...(runType && { run_type: runType }),
    ...(environment && { environment }),
    notes: `Synced from watch (${HEALTH_PLATFORM_LABEL})`,
  }));
  const answers = (await postInBatches(post, RUNS, 'runs', entries)) as { created?: number; newPrs?: unknown[] }[];
  // An answer without these fields counts as 0, so a sum can't become NaN.
  return {
    created: answers.reduce((sum, answer) => sum + (answer?.created ?? 0), 0),
    newPrs: answers.reduce((sum, answer) => sum + (answer?.newPrs?.length ?? 0), 0),
  };
}

export async function importWeights(post: Post, weights: readonly HealthWeight[]): Promise<void> {
  const entries = weights.map(({ date, weightKg }) => ({ date, weight_kg: weightKg }));
  await postInBatches(post, WEIGHTS, 'weights', entries);
}

export async function importWellness(post: Post, days: readonly HealthWellnessDay[]): Promise<void> {
  const entries = days.map(({ date, hrvRmssdMs, restingHr, sleepMinutes }) => ({
    date,
    hrv_rmssd_ms: hrvRmssdMs,
    resting_hr: restingHr,
    sleep_minutes: sleepMinutes,
  }));
  await postInBatches(post, WELLNESS, 'days', entries);
}
