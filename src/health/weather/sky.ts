import type { IconName } from '@/shell/widgets/Icon';

interface Sky {
  icon: IconName;
  label: string;
}
interface SkyOfCodes extends Sky {
  codes: [first: number, last: number];
  night?: Partial<Sky>;
}

/** By the weather codes of the WMO. The first that fits holds. */
const skies: SkyOfCodes[] = [
  { codes: [0, 0], icon: 'weather-sunny', label: 'Clear', night: { icon: 'weather-night', label: 'Clear night' } },
  {
    codes: [1, 2],
    icon: 'weather-partly-cloudy',
    label: 'Partly cloudy',
    night: { icon: 'weather-night-partly-cloudy' },
  },
  { codes: [3, 3], icon: 'weather-cloudy', label: 'Overcast' },
  { codes: [45, 45], icon: 'weather-fog', label: 'Foggy' },
  { codes: [48, 48], icon: 'weather-fog', label: 'Foggy' },
  { codes: [51, 57], icon: 'weather-rainy', label: 'Drizzle' },
  { codes: [65, 65], icon: 'weather-pouring', label: 'Heavy rain' },
  { codes: [67, 67], icon: 'weather-pouring', label: 'Heavy rain' },
  { codes: [61, 66], icon: 'weather-rainy', label: 'Rain' },
  { codes: [71, 77], icon: 'weather-snowy', label: 'Snow' },
  { codes: [80, 82], icon: 'weather-partly-rainy', label: 'Showers', night: { icon: 'weather-rainy' } },
  { codes: [85, 86], icon: 'weather-snowy-heavy', label: 'Snow showers' },
  { codes: [95, Infinity], icon: 'weather-lightning-rainy', label: 'Thunderstorm' },
];
const MIXED: Sky = { icon: 'weather-partly-cloudy', label: 'Mixed' };

const isWithin = (code: number, [first, last]: readonly [number, number]) => code >= first && code <= last;

export function describeWeather(weatherCode: number, isDay: boolean): Sky {
  const { icon, label, night }: Omit<SkyOfCodes, 'codes'> =
    skies.find(({ codes }) => isWithin(weatherCode, codes)) ?? MIXED;
  return { icon, label, ...(!isDay && night) };
}

interface RunningWeather {
  weatherCode: number;
  /** How warm it feels. */
  feelsLikeC: number;
  windKmh: number;
}

/** What it means for a run, in a few words. */
export function runningHint({ weatherCode: code, feelsLikeC, windKmh }: RunningWeather): string {
  if (code >= 95) return 'Storms — consider the treadmill';
  if (isWithin(code, [71, 77]) || isWithin(code, [85, 86])) return 'Snowy — shorten your stride';
  if (isWithin(code, [51, 67]) || isWithin(code, [80, 82])) return 'Rainy — watch your step';
  if (code === 45 || code === 48) return 'Foggy — stay visible';
  if (feelsLikeC >= 26) return 'Hot — hydrate well';
  if (feelsLikeC <= 0) return 'Freezing — warm up indoors first';
  if (windKmh >= 25) return 'Windy — expect slower splits';
  return isWithin(feelsLikeC, [5, 18]) ? 'Perfect running weather' : 'Good conditions for a run';
}
