import { EXERCISE_VIDEO_MAX_SECONDS, EXERCISE_VIDEO_MIN_SECONDS } from './prepareVideo';

/** All in milliseconds. The duration is 0 until the video tells it. */
export interface TrimRange {
  duration: number;
  start: number;
  end: number;
}
export type Marker = 'start' | 'end';

const LONGEST = EXERCISE_VIDEO_MAX_SECONDS * 1000;
const SHORTEST = EXERCISE_VIDEO_MIN_SECONDS * 1000;

const within = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value));

/** An end that fits stays; otherwise the range becomes as long as it can be. */
function withFittingEnd(range: TrimRange): TrimRange {
  const { duration, start, end } = range;
  const latest = Math.min(duration, start + LONGEST);
  return end >= start + SHORTEST && end <= latest ? range : { ...range, end: latest };
}

/** Where the markers stand when the screen opens. */
export function storedRange(clip: { duration: number; startSec: number; endSec: number }): TrimRange {
  const [duration, start, end] = [clip.duration, clip.startSec, clip.endSec].map((sec) => Math.max(0, sec * 1000));
  const range = { duration: duration!, start: start!, end: end! };
  return range.duration === 0 ? range : withFittingEnd(range);
}

/** The video knows best how long it is. */
export function withDuration(range: TrimRange, duration: number): TrimRange {
  return withFittingEnd({ ...range, duration, start: within(range.start, 0, Math.max(0, duration - SHORTEST)) });
}

export function timeAt(x: number, barWidth: number, duration: number): number {
  return barWidth > 0 ? within((x / barWidth) * duration, 0, duration) : 0;
}

export const nearestMarker = ({ start, end }: TrimRange, time: number): Marker =>
  Math.abs(time - start) <= Math.abs(time - end) ? 'start' : 'end';

/** As far as the other marker allows: a clip has a shortest and a longest length. */
export function moveMarker(range: TrimRange, marker: Marker, time: number): TrimRange {
  const { duration, start, end } = range;
  if (marker === 'start') {
    return { ...range, start: within(time, Math.max(0, end - LONGEST), Math.max(0, end - SHORTEST)) };
  }
  const latest = Math.min(duration || time, start + LONGEST);
  return { ...range, end: within(time, Math.min(latest, start + SHORTEST), latest) };
}

export const clipLength = ({ start, end }: TrimRange): number => Math.max(SHORTEST, end - start);
