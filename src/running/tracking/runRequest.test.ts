/*
 * Tests how a finished run is turned into the request that saves it and into the words of the
 * phone's notification. One table checks both for each kind of run, so the saved type, notes and
 * label can't drift apart.
 */
import { QUICK_WORKOUTS } from '../quickWorkouts';
import { newLiveRunState } from './liveRunState';
import { noticeBody } from './runNotice';
import { labelOf, type RunKind } from './runKind';
import { gpsRunRequest } from './runRequest';

const kind = (fields: Partial<RunKind> = {}): RunKind => ({
  day: null,
  planDay: null,
  quickWorkout: null,
  mode: 'run',
  ...fields,
});
/**
 * Starts ten minutes before midnight; 843 seconds later, without a pause, it is 00:04:03 on the
 * next day.
 */
const run = {
  ...newLiveRunState(),
  distanceM: 2409.6,
  elapsedS: 843,
  startedAtMs: new Date('2026-05-04T23:50:00').getTime(),
};
const racePace = QUICK_WORKOUTS.find(({ key }) => key === 'race_pace')!;

it.each<[string, Partial<RunKind>, object, string]>([
  ['a run', {}, { run_type: 'easy', notes: 'GPS run' }, 'GPS run'],
  ['a walk', { mode: 'walk' }, { run_type: 'walk', notes: 'GPS walk' }, 'Walk'],
  ['a workout', { quickWorkout: racePace }, { run_type: 'race', notes: 'Race Pace (GPS)' }, 'Race Pace'],
  [
    'a session of the plan',
    { day: '2026-05-06', planDay: { runType: 'tempo', steps: [] } },
    { run_type: 'tempo', notes: 'Guided session (GPS)', date: '2026-05-06' },
    'Tempo run',
  ],
  ['a day without a session', { day: '2026-05-06' }, { run_type: 'easy', date: '2026-05-06' }, 'GPS run'],
])('saves %s as what it was', (_, fields, saved, label) => {
  jest.useFakeTimers({ now: new Date('2026-05-05T08:00:00') });
  // The row's own fields are spread last, so a chosen day such as 2026-05-06 replaces the date of
  // the start.
  expect(gpsRunRequest(kind(fields), run, 6)).toMatchObject({
    // Saved on the next morning, it still belongs to the evening before.
    date: '2026-05-04',
    distance_m: 2410,
    duration_s: 843,
    source: 'gps',
    effort: 6,
    ...saved,
  });
  expect(labelOf(kind(fields))).toBe(label);
  jest.useRealTimers();
});

it('tells the figures in the notification, and the step that is on', () => {
  const step = { label: 'Recovery', kind: 'time', target: 90, paceLo: null, paceHi: null, hard: false } as const;
  // 843 s over 2.4096 km is about 349.9 s per kilometre, shown as 5:50. The guide is empty, so no
  // step follows.
  expect(noticeBody(run)).toBe('2.41 km  •  14:03  •  5:50/km avg');
  // Nine seconds give no average pace, so a dash stands in its place.
  expect(noticeBody({ ...run, elapsedS: 9, guide: [step] })).toBe('2.41 km  •  0:09  •  — avg pace\nNow: Recovery');
});
