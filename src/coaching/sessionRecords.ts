import type { SessionStatus, SessionType } from '@/core/contract/sessions';
import { read } from '@/core/api/fields';

import { wallTimeFrom } from './wallTime';

/** An appointment of a coach with a client. */
export interface CoachingSession {
  id: string;
  /** The client's user id. */
  client: number;
  clientUsername: string;
  clientFirstName: string;
  clientLastName: string;
  clientAvatarUrl: string | null;
  coachUsername: string;
  /** What the clock on the wall says, without a zone: "2027-03-01T18:30:00". These texts sort by time. */
  scheduledAt: string;
  durationMinutes: number;
  /** A `SessionType`, or one that this version doesn't know. */
  sessionType: string;
  /** A `SessionStatus`, or one that this version doesn't know. */
  status: string;
  location: string;
  notes: string;
  exercises: readonly SessionExercise[];
}

/** For `sort`: the earliest first. */
export const byTime = (a: CoachingSession, b: CoachingSession): number =>
  a.scheduledAt < b.scheduledAt ? -1 : Number(a.scheduledAt > b.scheduledAt);

export interface SessionExercise {
  id: string;
  /** What this phone called it before the server knew of it; empty for all others. */
  addedAs: string;
  /** Its name in the library. */
  exerciseName: string;
  /** The coach's own name for it, often empty. */
  nameOverride: string;
  /** The name to show. */
  displayName: string;
  sets: number;
  reps: number | null;
  /** Seconds, for a timed exercise. */
  durationSec: number | null;
  restSec: number;
  /** 0 for none. */
  weightKg: number;
  coachNotes: string;
  /** This and the sets are only known of a session's live view. */
  isCompleted: boolean;
  loggedSets: readonly SessionSetLog[];
}

/** Stays the same while the server hears of an exercise. */
export const exerciseKey = ({ addedAs, id }: SessionExercise): string => addedAs || id;

/** It is done for so many seconds, and they are logged where others log repetitions. */
export const isTimed = ({ durationSec }: Pick<SessionExercise, 'durationSec'>): boolean => !!durationSec;

export interface SessionSetLog {
  /** Counted from 1. */
  setNumber: number;
  /** Seconds, for a timed exercise. */
  repsActual: number | null;
  weightKgActual: number | null;
  isCompleted: boolean;
  completedAt: string | null;
  loggedByUsername: string;
  /** Of one that the server doesn't have. What it has refused counts as not done. */
  unsaved?: 'waiting' | 'refused';
}

export const completedSets = ({ loggedSets }: SessionExercise): readonly SessionSetLog[] =>
  loggedSets.filter((set) => set.isCompleted);

/** A session as both people follow it while it takes place. */
export interface LiveSession {
  /** Anybody but the "coach" only watches. */
  viewerRole: string;
  status: string;
  scheduledAt: string;
  startedAt: string | null;
  endedAt: string | null;
  clientUsername: string;
  coachUsername: string;
  exercises: readonly SessionExercise[];
  /** Of a completed session. */
  stats: SessionStats | null;
}

export interface SessionStats {
  exercisesCompleted: number;
  exercisesTotal: number;
  totalSetsCompleted: number;
  totalVolumeKg: number;
}

/** What the coach may change about an appointment. */
export interface SessionChanges {
  scheduledAt?: string;
  durationMinutes?: number;
  sessionType?: SessionType;
  status?: SessionStatus;
  location?: string;
  notes?: string;
}

/** Null clears the repetitions or the seconds; what is left out stays. */
export interface SessionExerciseChanges {
  nameOverride?: string;
  sets?: number;
  reps?: number | null;
  durationSec?: number | null;
  restSec?: number;
  weightKg?: number;
  coachNotes?: string;
  order?: number;
}

export interface NewSession {
  /** The client's user id. */
  client: number;
  scheduledAt: string;
  durationMinutes: number;
  sessionType: SessionType;
  location?: string;
  notes?: string;
  recurrence?: 'none' | 'weekly' | 'biweekly';
  /** Of a series: how many, 8 unless told otherwise. */
  occurrences?: number;
}

/** What is left out is the server's to choose. */
export interface NewSessionExercise extends SessionExerciseChanges {
  /** Its id in the library. */
  exercise?: string;
}

/** To undo a set, send it with null for what was done. */
export interface SetLog {
  setNumber: number;
  repsActual?: number | null;
  weightKgActual?: number | null;
  restSecActual?: number | null;
  isCompleted?: boolean;
  notes?: string;
}

function setLogFrom(answer: object): SessionSetLog {
  const { text, number, flag } = read(answer);
  return {
    setNumber: number('setNumber'),
    repsActual: number('repsActual', null),
    weightKgActual: number('weightKgActual', null),
    isCompleted: flag('isCompleted'),
    completedAt: text('completedAt', null),
    loggedByUsername: text('loggedByUsername'),
  };
}

export function sessionExerciseFrom(answer: object): SessionExercise {
  const { text, number, flag, list } = read(answer);
  return {
    id: text('id'),
    addedAs: text('addedAs'),
    exerciseName: text('exerciseName'),
    nameOverride: text('nameOverride'),
    displayName: text('displayName') || text('nameOverride') || text('exerciseName'),
    sets: number('sets'),
    reps: number('reps', null),
    durationSec: number('durationSec', null),
    restSec: number('restSec'),
    weightKg: number('weightKg'),
    coachNotes: text('coachNotes'),
    isCompleted: flag('isCompleted'),
    loggedSets: list('loggedSets', setLogFrom),
  };
}

export function sessionFrom(answer: object): CoachingSession {
  const { text, number, list } = read(answer);
  return {
    id: text('id'),
    client: number('client'),
    clientUsername: text('clientUsername'),
    clientFirstName: text('clientFirstName'),
    clientLastName: text('clientLastName'),
    clientAvatarUrl: text('clientAvatarUrl') || null,
    coachUsername: text('coachUsername'),
    scheduledAt: wallTimeFrom(text('scheduledAt')),
    durationMinutes: number('durationMinutes'),
    sessionType: text('sessionType'),
    status: text('status'),
    location: text('location'),
    notes: text('notes'),
    exercises: list('exercises', sessionExerciseFrom),
  };
}

function statsFrom(answer: unknown): SessionStats | null {
  if (!answer) return null;
  const { number } = read(answer);
  return {
    exercisesCompleted: number('exercisesCompleted'),
    exercisesTotal: number('exercisesTotal'),
    totalSetsCompleted: number('totalSetsCompleted'),
    totalVolumeKg: number('totalVolumeKg'),
  };
}

export function liveSessionFrom(answer: object): LiveSession {
  const { text, list, value } = read(answer);
  return {
    viewerRole: text('viewerRole'),
    status: text('status'),
    scheduledAt: text('scheduledAt'),
    startedAt: text('startedAt', null),
    endedAt: text('endedAt', null),
    clientUsername: text('clientUsername'),
    coachUsername: text('coachUsername'),
    exercises: list('exercises', sessionExerciseFrom),
    stats: statsFrom(value('stats')),
  };
}
