/*
 * Turns what is kept of one person into CSV texts, which the export route writes to disk.
 * `exportTables` gathers them all in memory; workouts, runs and meals have a function each, since
 * they need sorting, lookups or conversions. Heads and cells are matched by position alone, so a
 * column must be added or moved in both places.
 */
import type { Data } from '../../data';
import { exercises } from '../exercises/records';
import { notesOf } from '../notes/records';
import { mealsOf } from '../nutrition/meals';
import { NUTRIENTS } from '../nutrition/nutrients';
import { weighInsOf } from '../nutrition/records';
import type { Person } from '../people/records';
import { paceOf, runsOf } from '../running/records';
import { nightsOf } from '../wellness/records';
import { workouts } from '../workouts/records';
import { workoutSessions } from '../workouts/sessions';
import { toCsv } from './csv';

/**
 * Dates have the form YYYY-MM-DD, so comparing them as text puts them in order of time.
 */
function workoutTable(data: Data, personId: number): string {
  const sessions = data
    .table(workoutSessions)
    .filter((session) => session.personId === personId)
    .sort((a, b) => a.date.localeCompare(b.date));
  // One row for each set: two exercises of three sets make six rows, and a session without sets
  // makes none. Sessions can outlast the workout or exercise they name, so a missing one gets a
  // substitute title.
  const rows = sessions.flatMap((session) =>
    session.exercises.flatMap(({ exerciseId, sets }) =>
      sets.map(({ completedAt, reps, setNumber, weightKg }) => [
        session.date,
        data.table(workouts).get(session.workoutId)?.title ?? 'Deleted workout',
        data.table(exercises).get(exerciseId)?.name ?? 'Deleted exercise',
        setNumber,
        reps,
        weightKg,
        completedAt === null ? 'no' : 'yes',
      ]),
    ),
  );
  return toCsv(['Date', 'Workout', 'Exercise', 'Set', 'Repetitions', 'Weight (kg)', 'Done'], rows);
}

function runTable(data: Data, personId: number): string {
  // `toReversed` makes a copy, so the list from `runsOf` keeps its own order.
  const rows = runsOf(data, personId)
    .toReversed()
    .map((run) => [
      run.date,
      run.runType,
      run.distanceM / 1000,
      Math.round(run.durationS),
      paceOf(run),
      run.avgHr,
      run.elevationGainM,
      run.effort,
      run.environment,
      run.notes,
    ]);
  const heads = ['Distance (km)', 'Time (s)', 'Pace (s/km)', 'Heart rate', 'Climb (m)', 'Effort (1-10)'];
  return toCsv(['Date', 'Type', ...heads, 'Where', 'Notes'], rows);
}

function mealTable(data: Data, personId: number): string {
  // Meals of the same day stay in the order in which `mealsOf` gives them, because the sort is
  // stable.
  const rows = mealsOf(data, personId)
    .sort((a, b) => a.date.localeCompare(b.date))
    .map((meal) => [
      meal.date,
      meal.time,
      meal.mealType,
      meal.name,
      ...NUTRIENTS.map((nutrient) => meal[nutrient]),
      meal.notes,
    ]);
  // Together with 'Calories', these heads must follow the order of NUTRIENTS, from which the cells
  // are taken.
  const grams = ['Protein (g)', 'Carbs (g)', 'Fat (g)', 'Fiber (g)', 'Sugar (g)'];
  const others = ['Sodium (mg)', 'Saturated fat (g)', 'Potassium (mg)', 'Calcium (mg)', 'Iron (mg)'];
  return toCsv(['Date', 'Time', 'Section', 'Name', 'Calories', ...grams, ...others, 'Notes'], rows);
}

/** What Kavel keeps of somebody, by the name of each file. */
export function exportTables(data: Data, { id }: Person): Map<string, string> {
  const weights = weighInsOf(data, id).map(({ date, weightKg }) => [date, weightKg]);
  const nights = nightsOf(data, id).map((one) => [one.date, one.sleepMinutes, one.restingHr, one.hrvRmssdMs]);
  const notes = notesOf(data, id).map(({ content, createdAt, title, updatedAt }) => [
    createdAt,
    updatedAt,
    title,
    content,
  ]);
  // The keys are used as file names as they stand, so each must be unique and fit for a path.
  return new Map([
    ['workouts.csv', workoutTable(data, id)],
    ['runs.csv', runTable(data, id)],
    ['meals.csv', mealTable(data, id)],
    ['weigh-ins.csv', toCsv(['Date', 'Weight (kg)'], weights)],
    ['nights.csv', toCsv(['Date', 'Sleep (min)', 'Resting heart rate', 'Variability (ms)'], nights)],
    ['notes.csv', toCsv(['Created', 'Changed', 'Title', 'Text'], notes)],
  ]);
}
