import { addDays } from '../../clock';
import type { Data } from '../../data';
import { coachLinks } from '../coaching/records';
import type { Person } from '../people/records';
import { timeOver } from '../running/plan/fitness';
import { runs, type RunRow } from '../running/records';
import { bodyOf } from '../wellness/body';
import { readinessOn } from '../wellness/readiness';
import { nights } from '../wellness/records';
import { workouts } from '../workouts/records';
import { workoutSessions, type WorkoutSession } from '../workouts/sessions';
import { habitOn, isNobodysAccount } from './habits';
import type { Training } from './xp';

/** Nobody has run 5 km in less, or another distance in what this time stands for. */
const FASTEST_5K_S = 755;
/** With the rest after it. */
const MINUTES_PER_SET = 2.5;

function ofRun({ date, distanceM, durationS, effort, environment, runType, source }: Readonly<RunRow>): Training {
  return {
    date,
    source: 'run',
    minutes: durationS / 60,
    effort,
    isSelfReported: source === 'manual' || environment === 'treadmill',
    isPossible: durationS >= timeOver(distanceM, FASTEST_5K_S),
    runKm: runType === 'walk' ? 0 : distanceM / 1000,
  };
}

/** Tells who was coached in person, and whose own coach has made them the workout. */
function findCoached(data: Data): (session: Readonly<WorkoutSession>) => boolean {
  const links = data.table(coachLinks).filter(({ status }) => status === 'active');
  const pairs = new Set(links.map(({ clientId, coachId }) => `${clientId} ${coachId}`));
  return ({ coachId, personId, workoutId }) =>
    coachId !== null || pairs.has(`${personId} ${data.table(workouts).get(workoutId)?.ownerId}`);
}

/** Nothing for a workout without a single set, finished or not. */
function ofWorkout({ date, exercises }: Readonly<WorkoutSession>, isCoached: boolean): Training[] {
  const sets = exercises.flatMap((exercise) => exercise.sets).filter((set) => set.completedAt !== null).length;
  if (sets === 0) return [];
  const source = isCoached ? 'coached' : 'workout';
  const minutes = sets * MINUTES_PER_SET;
  return [{ date, source, minutes, effort: null, isSelfReported: false, isPossible: true, runKm: 0 }];
}

/** One for each day on which somebody trained while their body was ready for it. */
function rewardsForReadiness(data: Data, personId: number, trainings: readonly Training[]): Training[] {
  const days = new Set(trainings.filter(({ isPossible }) => isPossible).map(({ date }) => date));
  const about = {
    source: 'readiness',
    minutes: 0,
    effort: null,
    isSelfReported: false,
    isPossible: true,
    runKm: 0,
  } as const;
  return [...days]
    .filter((day) => readinessOn(bodyOf(data, personId, day, 1), day).band === 'green')
    .map((date) => ({ ...about, date }));
}

/** What each of these people has trained between two days, both included, by their id. */
export function trainingsOf(data: Data, persons: readonly Person[], from: string, to: string): Map<number, Training[]> {
  const isCoached = findCoached(data);
  const found = new Map<number, Training[]>();
  for (const { id } of persons) {
    const trainings = data.table(runs).between('personId', id, 'date', from, to).map(ofRun);
    for (const session of data.table(workoutSessions).between('personId', id, 'date', from, to)) {
      trainings.push(...ofWorkout(session, isCoached(session)));
    }
    // Few people have a watch that tells of their nights.
    const hasNights = data.table(nights).having('personId', id).length > 0;
    found.set(id, hasNights ? [...trainings, ...rewardsForReadiness(data, id, trainings)] : trainings);
  }
  for (const person of persons.filter(isNobodysAccount)) {
    const known = found.get(person.id)!;
    const recorded = new Set(known.map(({ date }) => date));
    for (let date = from; date <= to; date = addDays(date, 1)) {
      if (!recorded.has(date)) known.push(...habitOn(person, date));
    }
  }
  return found;
}
