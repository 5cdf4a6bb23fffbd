/*
 * Turns the paces of a guide into speeds that can be set on a belt, and into the words spoken for
 * a segment.
 */
import { speedBandKmh, type GuideSegment } from '../tracking/guide';

export const SLOWEST_KMH = 0.5;
export const FASTEST_KMH = 25;
/** The belt's own display rounds as well. */
const TOLERANCE_KMH = 0.05;

/** The slower speed first. */
export type SpeedBand = readonly [slow: number, fast: number];

const oneDecimal = (kmh: number) => Math.round(kmh * 10) / 10;

/**
 * Rounds first, then limits: 9.26 becomes 9.3, 0.2 becomes 0.5 and 30 becomes 25.
 */
export const toBeltSpeed = (kmh: number): number => Math.min(FASTEST_KMH, Math.max(SLOWEST_KMH, oneDecimal(kmh)));

export const bandOf = (segment: GuideSegment | undefined): SpeedBand | null =>
  segment ? speedBandKmh(segment.paceLo, segment.paceHi) : null;

export const middleOf = ([slow, fast]: SpeedBand): number => oneDecimal((slow + fast) / 2);

/**
 * Both ends get the tolerance: for 10 to 11, a speed of 11.04 is within and 11.1 isn't.
 */
export const isWithin = ([slow, fast]: SpeedBand, kmh: number): boolean =>
  kmh >= slow - TOLERANCE_KMH && kmh <= fast + TOLERANCE_KMH;

/** What is spoken when a segment begins. */
export function cueOf(segment: GuideSegment): string {
  const band = bandOf(segment);
  if (!band) return segment.label;
  const [slow, fast] = band.map((kmh) => kmh.toFixed(1));
  return `${segment.label} at ${slow === fast ? slow : `${slow} to ${fast}`} kilometers per hour`;
}
