/** An altitude, and how far the runner was when it was read. Both in metres. */
export interface ElevationSample {
  d: number;
  alt: number;
}
/** Altitudes in metres, evenly spaced over the whole run. */
export type ElevationProfile = number[];

export const ELEV_SAMPLE_SPACING_M = 30;
export const MAX_ELEV_SAMPLES = 600;
export const MAX_PROFILE_POINTS = 100;
/** A flat run must not look like mountains. */
const LEAST_RANGE_M = 10;

const toOneDecimal = (value: number) => Math.round(value * 10) / 10;

/** The list to go on with: samples thin out as the run gets longer, so that hours weigh no more than minutes. */
export function pushElevationSample(samples: ElevationSample[], d: number, alt: number): ElevationSample[] {
  const last = samples.at(-1);
  if (last && d - last.d < ELEV_SAMPLE_SPACING_M) return samples;
  samples.push({ d, alt });
  if (samples.length <= MAX_ELEV_SAMPLES) return samples;
  return samples.filter((_, index) => index % 2 === 0 || index === samples.length - 1);
}

export function resampleElevationProfile(samples: readonly ElevationSample[]): ElevationProfile {
  const total = samples.at(-1)?.d ?? 0;
  if (samples.length < 2 || total <= 0) return [];
  const count = Math.min(MAX_PROFILE_POINTS, samples.length);
  let before = 0;
  const altitudes = Array.from({ length: count }, (_, index) => {
    const target = (index / (count - 1)) * total;
    while (before < samples.length - 1 && samples[before + 1]!.d < target) before++;
    return altitudeBetween(samples[before]!, samples[before + 1] ?? samples[before]!, target);
  });
  return smoothed(altitudes).map(toOneDecimal);
}

function altitudeBetween(from: ElevationSample, to: ElevationSample, d: number): number {
  const span = to.d - from.d;
  const part = span > 0 ? Math.min(Math.max((d - from.d) / span, 0), 1) : 0;
  return from.alt + (to.alt - from.alt) * part;
}

const smoothed = (values: readonly number[]) =>
  values.map((value, index) => {
    const [previous, next] = [values[index - 1], values[index + 1]];
    return previous === undefined || next === undefined ? value : (previous + value + next) / 3;
  });

/** Where a drawing goes, in its own units. */
export interface DrawingBox {
  width: number;
  height: number;
  padding: number;
}

/** The profile as points of an SVG polyline, and the ground below it as those of a polygon. */
export function projectElevation(
  profile: readonly number[] | null | undefined,
  { width, height, padding }: DrawingBox,
): { line: string; area: string } | null {
  if (!profile || profile.length < 2) return null;
  const lowest = Math.min(...profile);
  const range = Math.max(Math.max(...profile) - lowest, LEAST_RANGE_M);
  const [innerWidth, innerHeight] = [width - 2 * padding, height - 2 * padding];
  const points = profile.map((altitude, index) => {
    const x = padding + (index / (profile.length - 1)) * innerWidth;
    const y = padding + (1 - (altitude - lowest) / range) * innerHeight;
    return `${toOneDecimal(x)},${toOneDecimal(y)}`;
  });
  const line = points.join(' ');
  const base = padding + innerHeight;
  return { line, area: `${padding},${base} ${line} ${padding + innerWidth},${base}` };
}
