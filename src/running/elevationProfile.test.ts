/*
 * Follows altitudes from recording to drawing: samples are collected and thinned out, resampled
 * into an even profile, and projected into a box.
 */
import type { ElevationSample } from './elevationProfile';
import { projectElevation, pushElevationSample, resampleElevationProfile } from './elevationProfile';

/**
 * A steady climb of one metre every 30, so an altitude also tells the index of its sample.
 */
const climb = (count: number): ElevationSample[] =>
  Array.from({ length: count }, (_, index) => ({ d: index * 30, alt: index }));

it('keeps a sample every 30 metres, and half of them once there are too many', () => {
  let samples: ElevationSample[] = [];
  // 110 and 129.9 are less than 30 metres past 100 and are dropped; 130 is exactly 30 past it and
  // stays.
  for (const d of [100, 110, 129.9, 130]) samples = pushElevationSample(samples, d, 5);
  expect(samples.map(({ d }) => d)).toEqual([100, 130]);

  // The 601st sample exceeds the limit, so the even indexes 0 to 600 remain: 301 samples, the
  // newest among them.
  const halved = pushElevationSample(climb(600), 600 * 30, 600);
  expect(halved).toHaveLength(301);
  expect([halved[0]!.alt, halved[1]!.alt, halved[300]!.alt]).toEqual([0, 2, 600]);
  expect(pushElevationSample(halved, 601 * 30, 601)).toHaveLength(302);
});

it.each([
  ['no way', [{ d: 0, alt: 9 }], []],
  [
    'standing still',
    [
      { d: 0, alt: 9 },
      { d: 0, alt: 8 },
    ],
    [],
  ],
  [
    'two samples',
    [
      { d: 0, alt: 12.25 },
      { d: 30, alt: 12.24 },
    ],
    [12.3, 12.2],
  ],
  // The neighbours count as they were before the smoothing.
  [
    'a peak',
    [
      { d: 0, alt: 0 },
      { d: 30, alt: 9 },
      { d: 60, alt: 0 },
      { d: 90, alt: 0 },
    ],
    [0, 3, 3, 0],
  ],
  [
    'a late first altitude',
    [
      { d: 60, alt: 6 },
      { d: 90, alt: 9 },
      { d: 120, alt: 9 },
    ],
    [6, 7, 9],
  ],
])('resamples %s', (_, samples, profile) => expect(resampleElevationProfile(samples)).toEqual(profile));

it('saves at most 100 altitudes, evenly spaced over the run', () => {
  expect(resampleElevationProfile(climb(50))).toHaveLength(50);
  const long = resampleElevationProfile(climb(301));
  expect(long).toHaveLength(100);
  // Point 33 of 0 to 99 lies a third of the way along 9000 metres, at 3000, where the climb has
  // reached 100. Smoothing leaves a straight slope as it is.
  expect([long[0], long[33], long[99]]).toEqual([0, 100, 300]);
});

it('draws high ground high, and small waves small', () => {
  const box = { width: 100, height: 60, padding: 5 };
  // The 4 metres between lowest and highest are drawn on a scale of 10, so 104 rises by 0.4 of the
  // inner height of 50: from 55 to 35.
  expect(projectElevation([100, 104, 102], box)).toEqual({
    line: '5,55 50,35 95,45',
    area: '5,55 5,55 50,35 95,45 95,55',
  });
  // A range of 20 metres exceeds that least scale and fills the box from 55 up to 5.
  expect(projectElevation([7, 27], box)?.line).toBe('5,55 95,5');
  expect(projectElevation([7], box)).toBeNull();
  expect(projectElevation(undefined, box)).toBeNull();
});
