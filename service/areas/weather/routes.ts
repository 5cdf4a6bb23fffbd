/*
 * Reads a place and the wanted variables, has `skyAt` work out the weather there, and answers with
 * the values asked for and their units. `UNITS` decides which names exist, both for the check of
 * the query and for the type that the picked values must fit, so a new variable needs an entry
 * there and a value from `skyAt`.
 */
import type { Area } from '../../area';
import { number, optional, record, text } from '../../input';
import { Refusal } from '../../refusal';
import { skyAt } from './sky';

const UNITS = {
  temperature_2m: '°C',
  apparent_temperature: '°C',
  relative_humidity_2m: '%',
  weather_code: 'wmo code',
  wind_speed_10m: 'km/h',
  is_day: '',
};
type Variable = keyof typeof UNITS;

const readQuery = record({
  latitude: number({ min: -90, max: 90 }),
  longitude: number({ min: -180, max: 180 }),
  current: optional(text(), ''),
});
const QUARTER_MS = 15 * 60 * 1000;

/** Stands in for a public forecast service and answers like one, so that the app shows weather without a network. */
export const area: Area = {
  routes(app) {
    app.get('/v1/forecast', { config: { signIn: 'ignored' } }, ({ query }) => {
      const { current, latitude, longitude } = readQuery(query);
      // Drops the empty names that a missing list or a stray comma leaves.
      const wanted = current.split(',').filter(Boolean);
      const unknown = wanted.find((name) => !Object.hasOwn(UNITS, name));
      if (unknown) throw new Refusal(400, `There is no "${unknown}" in a forecast.`, { error: true });

      // Rounded down to the quarter, 10:22 to 10:15, so the answer stays the same until the next
      // one begins.
      const moment = new Date(Math.floor(Date.now() / QUARTER_MS) * QUARTER_MS);
      const sky = skyAt(latitude, longitude, moment);
      const pick = (values: Record<Variable, string | number>) =>
        Object.fromEntries((wanted as Variable[]).map((name) => [name, values[name]]));
      // The time is cut to minutes and is in UTC, which is why the offset is 0 whatever `timezone`
      // asks for.
      return {
        latitude,
        longitude,
        utc_offset_seconds: 0,
        timezone: 'GMT',
        current_units: { time: 'iso8601', interval: 'seconds', ...pick(UNITS) },
        current: { time: moment.toISOString().slice(0, 16), interval: QUARTER_MS / 1000, ...pick(sky) },
      };
    });
  },
};
