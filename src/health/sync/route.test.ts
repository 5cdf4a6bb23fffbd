/*
 * Checks how a run's way is found, thinned and cut into kilometre splits. The first tests call the
 * pure functions with points on a straight line north, where distances are easy to reckon; the
 * later ones play a phone with sessions and go through `fetchRouteForRun`.
 */
import { useDialogStore } from '@/shell/dialog/appAlert';
import { settle } from '@/testing/answers';
import { playPhone } from '@/testing/playPhone';
import { startOver } from '@/testing/startOver';

import { downsampleRoute, fetchRouteForRun, splitsFromRoutePoints } from './route';

beforeEach(() => startOver());

/** Due north: one degree is 111.19 km. */
const north = (metres: number, second: number) => ({
  latitude: 41 + metres / 111_194.93,
  longitude: -87,
  time: new Date(Date.UTC(2026, 4, 10, 7) + second * 1000).toISOString(),
});

// In the first case 1500 m take 450 s, so 1000 m are passed at 300 s. The next 1000 m take 345 s,
// which puts 2000 m at 622.5 s and makes the second split 322.5, rounded to 323. In the last case
// the second kilometre takes about 100 s, less than the 120 allowed, and that empties the whole
// list.
it.each([
  ['crossings between two points', [north(0, 0), north(1500, 450), north(2500, 795)], [300, 323]],
  ['several kilometres between two points', [north(0, 0), north(3100, 930)], [300, 300, 300]],
  ['points in any order', [north(1200, 360), north(0, 0)], [300]],
  ['less than a kilometre', [north(0, 0), north(900, 300)], []],
  ['a kilometre that nobody runs', [north(0, 0), north(1000.1, 300), north(2000.2, 400)], []],
])('splits: %s', (_, points, splits) => {
  expect(splitsFromRoutePoints(points)).toEqual(splits);
});

it('thins a way to at most 300 points, without those that are nowhere', () => {
  const points = Array.from({ length: 301 }, (_, index) => north(index, index));
  // One point over the limit makes the step 2, so the even indexes from 0 to 300 stay: 151 points.
  expect(downsampleRoute(points)).toHaveLength(151);
  // Latitude 91 is dropped, and the single point left over is no way.
  expect(downsampleRoute([north(0, 0), { ...north(5, 5), latitude: 91 }])).toEqual([]);
});

const DAY = '2026-05-10';
const WAY = [north(0, 0), north(1100, 330)];
const session = (id: string, day: string, minutes: number, type = 'DATA', route = WAY) => {
  const start = new Date(`${day}T07:00:00`);
  return {
    startTime: start.toISOString(),
    endTime: new Date(start.getTime() + minutes * 60_000).toISOString(),
    exerciseType: 56,
    exerciseRoute: { type, route },
    metadata: { id },
  };
};
/**
 * Begins 5 km further north than `WAY`, so a wrong match shows in the first latitude.
 */
const ELSEWHERE = [north(5000, 0), north(7000, 600)];

// Only sessions are played, no distances, so length is compared by duration with the 30 minutes
// wanted: 31 is off by 0.03 and matches, 34 is off by 0.13 and doesn't.
it.each([
  [
    'by its record, although another run is as long',
    [session('b', DAY, 30, 'DATA', ELSEWHERE), session('a', DAY, 50)],
    1,
  ],
  [
    'by its length, when the record has got another id',
    [session('b', DAY, 45, 'DATA', ELSEWHERE), session('c', DAY, 31)],
    1,
  ],
  ['never by the day alone', [session('b', DAY, 34)], 0],
  ['never on another day', [session('b', '2026-05-09', 30)], 0],
])('finds the way of a run %s', async (_, sessions, splits) => {
  playPhone({ records: { ExerciseSession: sessions } });
  const found = await fetchRouteForRun('a', DAY, 5000, 30 * 60);
  expect(found.splits).toHaveLength(splits);
  expect(found.route).toEqual(
    splits
      ? [
          [41, -87],
          [expect.any(Number), -87],
        ]
      : [],
  );
});

it('asks once for a way that the person keeps to themselves', async () => {
  playPhone({ records: { ExerciseSession: [session('a', DAY, 30, 'CONSENT_REQUIRED')] } });
  const asked = useDialogStore.getState().serial;
  const finding = fetchRouteForRun('a', DAY, 5000, 30 * 60);
  await settle();
  // The first button refuses. The serial may then have grown by one only, or a second question was
  // put.
  useDialogStore.getState().config!.buttons[0]!.onPress!();
  expect(await finding).toEqual({ route: [], splits: [] });
  expect(useDialogStore.getState().serial).toBe(asked + 1);
});
