/*
 * Asks the platform for the steps between the phone's own midnight and now, and turns a failure at
 * any stage into a logged null.
 */
import { between, log, messageOf, startPlatform } from './platform';

/** Since midnight; null when the platform doesn't say. */
export async function fetchTodaySteps(): Promise<number | null> {
  try {
    const platform = await startPlatform();
    const midnight = new Date(new Date().setHours(0, 0, 0, 0));
    const timeRangeFilter = between(midnight, new Date());
    const { COUNT_TOTAL } = await platform.aggregateRecord({ recordType: 'Steps', timeRangeFilter });
    // A count of 0 stays 0; only a missing one becomes null.
    const steps = COUNT_TOTAL ?? null;
    log(`steps today (since ${midnight.toISOString()}) = ${steps}`);
    return steps;
  } catch (error) {
    log('steps read failed:', messageOf(error));
    return null;
  }
}
