import { moveMarker, nearestMarker, storedRange, timeAt, withDuration, type Marker } from './trimRange';

const sec = (range: { start: number; end: number }) => [range.start / 1000, range.end / 1000];
const stored = (duration: number, startSec: number, endSec: number) => storedRange({ duration, startSec, endSec });

it.each([
  ['a short recording whole', 8, 0, 8, [0, 8]],
  ['a long one with its first minute', 90, 0, 90, [0, 60]],
  ['a range that was chosen before', 90, 50, 90, [50, 90]],
  ['one behind the first minute', 200, 100, 130, [100, 130]],
  ['an unknown length', 0, 0, 0, [0, 0]],
])('opens with %s', (_, duration, start, end, expected) => {
  expect(sec(stored(duration, start, end))).toEqual(expected);
});

it.each([
  ['tells the length first', stored(0, 0, 0), 8, [0, 8]],
  ['tells a length over a minute first', stored(0, 0, 0), 90, [0, 60]],
  ['is shorter than thought', stored(30, 20, 30), 10, [9.5, 10]],
  ['is as long as thought', stored(30, 5, 12), 30, [5, 12]],
])('follows the video when it %s', (_, range, duration, expected) => {
  expect(sec(withDuration(range, duration * 1000))).toEqual(expected);
});

it.each<[string, [number, number], Marker, number, [number, number]]>([
  ['the start up to half a second before the end', [0, 60], 'start', 85, [59.5, 60]],
  ['the start down to a minute before the end', [20, 80], 'start', 0, [20, 80]],
  ['the end up to a minute after the start', [20, 60], 'end', 90, [20, 80]],
  ['the end down to half a second after the start', [20, 60], 'end', 3, [20, 20.5]],
  ['the end up to the end of the video', [50, 60], 'end', 95, [50, 90]],
  ['nothing when the clip is as short as can be', [10, 10.5], 'start', 10.4, [10, 10.5]],
])('moves %s', (_, [startSec, endSec], marker, time, expected) => {
  expect(sec(moveMarker(stored(90, startSec, endSec), marker, time * 1000))).toEqual(expected);
});

it('gives the finger the nearer marker, and the start when both are as near', () => {
  const range = stored(60, 10, 20);
  expect([14.9, 15, 15.1].map((time) => nearestMarker(range, time * 1000))).toEqual(['start', 'start', 'end']);
});

it('finds the time under the finger, also beside the bar and before it is measured', () => {
  expect([-5, 50, 250].map((x) => timeAt(x, 200, 60_000))).toEqual([0, 15_000, 60_000]);
  expect([timeAt(50, 0, 60_000), timeAt(50, 200, 0)]).toEqual([0, 0]);
});
