import type { RecordResult } from '@/native/healthConnect/types';

import { log } from './platform';

export type ExerciseSession = RecordResult<'ExerciseSession'>;

/** The platform's numbers for kinds of exercise. */
const RUNNING = 56;
export const TREADMILL = 57;
const WALKING = 79;
const HIKING = 37;

/** Writes down by itself what it takes for a run or a walk, whether a watch has done so or not. */
const GUESSING_APP = 'com.google.android.apps.fitness';

export function kindOf({ exerciseType }: ExerciseSession): 'run' | 'walk' | null {
  if (exerciseType === RUNNING || exerciseType === TREADMILL) return 'run';
  return exerciseType === WALKING || exerciseType === HIKING ? 'walk' : null;
}

/** The library's types promise a number, and its answer is a word. */
export const routeStateOf = ({ exerciseRoute }: ExerciseSession) =>
  exerciseRoute?.type as unknown as 'DATA' | 'CONSENT_REQUIRED' | 'NO_DATA' | undefined;

export const idOf = ({ metadata, startTime, endTime }: ExerciseSession): string =>
  metadata?.id || `${startTime}-${endTime}`;

export const durationMs = ({ startTime, endTime }: ExerciseSession): number =>
  Date.parse(endTime) - Date.parse(startTime);

function overlap(one: ExerciseSession, other: ExerciseSession): boolean {
  const shorter = Math.min(durationMs(one), durationMs(other));
  const start = Math.max(Date.parse(one.startTime), Date.parse(other.startTime));
  const end = Math.min(Date.parse(one.endTime), Date.parse(other.endTime));
  return shorter > 0 && end - start > shorter / 2;
}

function isGenuine(session: ExerciseSession): boolean {
  const origin = session.metadata?.dataOrigin;
  return ['DATA', 'CONSENT_REQUIRED'].includes(routeStateOf(session) ?? '') || (!!origin && origin !== GUESSING_APP);
}

function beats(one: ExerciseSession, other: ExerciseSession): boolean {
  if (isGenuine(one) !== isGenuine(other)) return isGenuine(one);
  return durationMs(one) > durationMs(other);
}

/** Leaves one of what two apps have recorded at the same time: rather the watch's, then the longer one. */
export function dedupeOverlappingSessions(sessions: readonly ExerciseSession[]): ExerciseSession[] {
  const kept: ExerciseSession[] = [];
  let dropped = 0;
  for (const session of [...sessions].sort((a, b) => Date.parse(a.startTime) - Date.parse(b.startTime))) {
    const kind = kindOf(session);
    const rival = kind ? kept.findIndex((one) => kindOf(one) === kind && overlap(one, session)) : -1;
    if (rival < 0) {
      kept.push(session);
      continue;
    }
    dropped += 1;
    if (beats(session, kept[rival]!)) kept[rival] = session;
  }
  if (dropped > 0) log(`dropped ${dropped} overlapping duplicate session(s) (phantom auto-detect)`);
  return kept;
}
