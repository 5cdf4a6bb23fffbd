/*
 * Checks which sessions remain when several cover the same time. Each case lists the ids that
 * stay, in the order of their start, whatever order they are given in.
 */
import { dedupeOverlappingSessions, type ExerciseSession } from './sessions';

const WATCH = 'com.watch';
const GUESS = 'com.google.android.apps.fitness';
const RUN = 56;
const WALK = 79;
const BIKE = 8;

/**
 * Without a route by default, so the app it comes from decides whether it counts as genuine.
 */
const session = (id: string, exerciseType: number, from: string, to: string, dataOrigin = WATCH, type = 'NO_DATA') =>
  ({
    startTime: `2026-05-10T${from}:00Z`,
    endTime: `2026-05-10T${to}:00Z`,
    exerciseType,
    exerciseRoute: { type, route: [] },
    metadata: { id, dataOrigin },
  }) as unknown as ExerciseSession;

// In the first case being genuine outweighs 70 minutes against 45. In the second both are genuine,
// and 45 minutes beat 40. In the last they share 5 minutes, which is not more than half of the
// shorter one's 10, so both stay.
it.each([
  [
    'the watch beats a guess that began earlier and lasted longer',
    ['watch'],
    [session('guess', RUN, '06:50', '08:00', GUESS), session('watch', RUN, '07:00', '07:45')],
  ],
  [
    'a guess with a way is as good as the watch, and the longer one stays',
    ['guess'],
    [session('watch', RUN, '07:05', '07:45'), session('guess', RUN, '07:00', '07:45', GUESS, 'CONSENT_REQUIRED')],
  ],
  [
    'a run and a walk are two things, and nothing else is compared',
    ['run', 'walk', 'bike', 'bike 2'],
    [
      session('run', RUN, '07:00', '07:45'),
      session('walk', WALK, '07:01', '07:45'),
      session('bike', BIKE, '07:02', '07:45'),
      session('bike 2', BIKE, '07:03', '07:45'),
    ],
  ],
  [
    'a walk home that begins before the run is stopped stays',
    ['first', 'second'],
    [session('second', RUN, '07:40', '07:50'), session('first', RUN, '07:00', '07:45')],
  ],
])('%s', (_, kept, sessions) => {
  expect(dedupeOverlappingSessions(sessions).map(({ metadata }) => metadata?.id)).toEqual(kept);
});
