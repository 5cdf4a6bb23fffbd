import { randomFrom } from '../../random';

/** WMO codes with how often they come, in parts of a hundred; the last two columns are for days below zero. */
const SKIES: [share: number, code: number, inFrost: number][] = [
  [24, 0, 0],
  [16, 1, 1],
  [17, 2, 2],
  [22, 3, 3],
  [3, 45, 45],
  [5, 51, 71],
  [7, 61, 73],
  [2, 65, 75],
  [3, 80, 85],
  [1, 95, 3],
];

const HOUR_MS = 60 * 60 * 1000;
const toRadians = (degrees: number) => (degrees * Math.PI) / 180;
const toTenth = (value: number) => Math.round(value * 10) / 10;

/** Where the sun stands, in degrees above the horizon. */
function sunHeight(latitude: number, dayOfYear: number, solarHour: number): number {
  const declination = toRadians(-23.44 * Math.cos((2 * Math.PI * (dayOfYear + 10)) / 365));
  const [north, turned] = [toRadians(latitude), toRadians(15 * (solarHour - 12))];
  const height = Math.sin(north) * Math.sin(declination) + Math.cos(north) * Math.cos(declination) * Math.cos(turned);
  return (Math.asin(height) * 180) / Math.PI;
}

/** Weather that suits the place, the season and the hour. It changes every few hours, and nearby places share it. */
export function skyAt(latitude: number, longitude: number, moment: Date) {
  const local = new Date(moment.getTime() + (longitude / 15) * HOUR_MS);
  const dayOfYear = (local.getTime() - Date.UTC(local.getUTCFullYear(), 0, 1)) / (24 * HOUR_MS);
  const solarHour = local.getUTCHours() + local.getUTCMinutes() / 60;
  const [row, column] = [Math.round(latitude), Math.round(longitude)];
  const random = randomFrom((row * 361 + column) * 7919 + Math.floor(moment.getTime() / (6 * HOUR_MS)));

  const fromEquator = Math.abs(latitude);
  const summer = -Math.cos((2 * Math.PI * (dayOfYear - 20)) / 365) * Math.sign(latitude);
  const usual = 28 - 0.0072 * fromEquator ** 2 + 0.2 * fromEquator * summer;
  const temperature = usual + 4 * Math.cos((2 * Math.PI * (solarHour - 15)) / 24) + 8 * (random() - 0.5);
  const wind = 3 + 28 * random() ** 2;

  let left = 100 * random();
  const [, code, inFrost] = SKIES.find(([share]) => (left -= share) < 0) ?? SKIES[0]!;
  const weatherCode = temperature < 0 ? inFrost : code;
  const humidity = Math.round(45 + 20 * random() + (weatherCode > 40 ? 25 : 0));
  const chill = temperature < 12 ? 0.15 * wind : 0;
  const swelter = temperature > 24 ? 0.08 * (humidity - 40) : 0;
  return {
    temperature_2m: toTenth(temperature),
    apparent_temperature: toTenth(temperature - chill + swelter),
    relative_humidity_2m: humidity,
    weather_code: weatherCode,
    wind_speed_10m: toTenth(wind),
    is_day: sunHeight(latitude, dayOfYear, solarHour) > -0.8 ? 1 : 0,
  };
}
