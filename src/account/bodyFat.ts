/*
 * Sorts a typed body fat percentage into one of several described bands. The text is read as a
 * number under the limits in `BODY_FAT`, and the table is then searched for the band whose bounds
 * enclose it. Labels, colours and midpoints are written out by hand in the table, so nothing keeps
 * them in step with the bounds.
 */
import { readNumber, type NumberKind } from '@/shell/form/typedNumber';
import { bodyFatColor } from '@/shell/theme';

export const BODY_FAT: NumberKind = { min: 1, max: 80, unit: '%' };

export interface BodyFatBand {
  range: string;
  label: string;
  /** One line each. */
  description: readonly [string, string];
  /** Percent; the lower bound belongs to the band, the upper one to the next. */
  min: number;
  /**
   * The last band has 999 here, far above the 80 in `BODY_FAT`, so it is open upwards.
   */
  max: number;
  /** What choosing the band sets. */
  midpoint: number;
  color: (typeof bodyFatColor)[keyof typeof bodyFatColor];
}

/**
 * Each `min` equals the `max` before it, so no percentage falls between two bands or into both.
 * Keep that when moving a bound, and change the text in `range` with it.
 */
export const BODY_FAT_BANDS: readonly BodyFatBand[] = [
  {
    range: '5–12%',
    label: 'Very lean',
    description: ['Visible muscle definition,', 'minimal subcutaneous fat'],
    min: 5,
    max: 12,
    midpoint: 9,
    color: bodyFatColor.veryLean,
  },
  {
    range: '12–17%',
    label: 'Athletic',
    description: ['Some muscle definition,', 'low overall fat'],
    min: 12,
    max: 17,
    midpoint: 15,
    color: bodyFatColor.athletic,
  },
  {
    range: '17–22%',
    label: 'Fit',
    description: ['Healthy range,', 'good muscle tone'],
    min: 17,
    max: 22,
    midpoint: 20,
    color: bodyFatColor.fit,
  },
  {
    range: '22–28%',
    label: 'Average',
    description: ['Acceptable range,', 'some softness'],
    min: 22,
    max: 28,
    midpoint: 25,
    color: bodyFatColor.average,
  },
  {
    range: '28–33%',
    label: 'Above avg',
    description: ['Elevated fat,', 'less muscle definition'],
    min: 28,
    max: 33,
    midpoint: 30,
    color: bodyFatColor.aboveAverage,
  },
  {
    range: '33%+',
    label: 'High',
    description: ['High body fat,', 'benefits from reduction'],
    min: 33,
    max: 999,
    midpoint: 36,
    color: bodyFatColor.high,
  },
];

/** The band of what somebody is typing. */
export function bodyFatBandOf(text: string): BodyFatBand | undefined {
  const { value: percent } = readNumber(text, BODY_FAT);
  // 12 fails `percent < 12` in the first band and passes `percent >= 12` in the second, so it is
  // "Athletic". A number below 5 has no band and gives undefined, as does a text without a usable
  // number.
  return percent === null ? undefined : BODY_FAT_BANDS.find(({ min, max }) => percent >= min && percent < max);
}
