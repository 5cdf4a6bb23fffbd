/*
 * Describes the demo's exercises as plain data and translates references to exercises into ids.
 * The list names people by username and counts time in days before the present, so it needs
 * neither ids nor dates. Nothing is inserted here. The translation reads the exercises and people
 * tables as they are at the call, so both have to be filled before it is of use.
 */
import type { Data } from '../../data';
import { exercises } from './records';
import { people } from '../people/records';

/**
 * One entry ties an exercise to its owner, likes and comments. Whatever turns it into records has
 * to find a person for each username in it.
 */
interface DemoExercise {
  /**
   * A username. Together with the name it forms the reference that withExerciseIds looks up, as in
   * "ana: Push-up", so a pair of owner and name should stay unique in the list.
   */
  owner: string;
  /**
   * Renaming an entry breaks the lines elsewhere that refer to it by the old name, and they drop
   * out without an error.
   */
  name: string;
  /**
   * May go on after the group with a note by the owner, as in "Legs. Three seconds down, one
   * second up.", so it can't be used as a key for grouping.
   */
  muscleGroup: string;
  /** A folder in `media/exercises/`; some have no video yet. */
  film?: string;
  /** How many days ago it was added. */
  age: number;
  /**
   * Usernames, each at most once in an entry, and not the owner's own.
   */
  likedBy: string[];
  /**
   * Oldest first. The age counts days back from the present, like that of the exercise, and not
   * from the day when it was added. It must therefore be no greater than the exercise's age: a
   * Back Squat of 64 days has comments of 63.
   */
  comments?: [author: string, age: number, body: string][];
}

/** Oldest first. Whoever owns an exercise is the one who shows it. */
export const DEMO_EXERCISES: DemoExercise[] = [
  {
    owner: 'noah',
    name: 'Back Squat',
    muscleGroup: 'Legs',
    film: 'back-squat',
    age: 64,
    likedBy: ['ben', 'tomas', 'rosa', 'coach', 'kofi'],
    comments: [
      ['tomas', 63, 'That depth! How long did it take you?'],
      ['noah', 63, 'Two years, and a lot of ankle work.'],
    ],
  },
  {
    owner: 'ana',
    name: 'Push-up',
    muscleGroup: 'Chest',
    film: 'push-up',
    age: 61,
    likedBy: ['ben', 'coach', 'mia', 'yuki', 'ines', 'jonas'],
    comments: [
      ['coach', 60, 'Very clean. Keep the elbows exactly there.'],
      ['ines', 58, 'Stealing this for my warm-up.'],
    ],
  },
  {
    owner: 'coach',
    name: 'Triceps Pushdown',
    muscleGroup: 'Arms',
    film: 'triceps-pushdown',
    age: 58,
    likedBy: ['ana', 'ben', 'emil'],
  },
  {
    owner: 'rosa',
    name: 'Deadlift',
    muscleGroup: 'Back',
    film: 'deadlift',
    age: 55,
    likedBy: ['noah', 'leila', 'coach', 'ana', 'tomas', 'sara'],
    comments: [['leila', 54, 'You make it look like nothing.']],
  },
  {
    owner: 'ben',
    name: 'Bench Press',
    muscleGroup: 'Chest',
    film: 'bench-press',
    age: 52,
    likedBy: ['coach', 'noah'],
    comments: [['coach', 51, 'Feet flat on the floor, then it is perfect.']],
  },
  {
    owner: 'yuki',
    name: 'Overhead Press',
    muscleGroup: 'Shoulders',
    film: 'overhead-press',
    age: 49,
    likedBy: ['ana', 'mia', 'kofi'],
  },
  {
    owner: 'ines',
    name: 'Kettlebell Swing',
    muscleGroup: 'Glutes',
    film: 'kettlebell-swing',
    age: 46,
    likedBy: ['tomas', 'leila', 'sara', 'ana'],
  },
  {
    owner: 'coach',
    name: 'Tempo Squat',
    muscleGroup: 'Legs. Three seconds down, one second up.',
    film: 'back-squat',
    age: 44,
    likedBy: ['ana', 'ben', 'rosa', 'emil'],
    comments: [['ben', 43, 'My legs remember this one.']],
  },
  {
    owner: 'tomas',
    name: 'Pull-up',
    muscleGroup: 'Back',
    film: 'pull-up',
    age: 41,
    likedBy: ['noah', 'ines', 'coach', 'yuki'],
  },
  {
    owner: 'leila',
    name: 'Walking Lunge',
    muscleGroup: 'Legs',
    film: 'walking-lunge',
    age: 38,
    likedBy: ['ana', 'ines', 'rosa'],
  },
  {
    owner: 'ana',
    name: 'Hip Thrust',
    muscleGroup: 'Glutes. Hold for a second at the top.',
    film: 'hip-thrust',
    age: 35,
    likedBy: ['ines', 'leila', 'coach'],
  },
  {
    owner: 'jonas',
    name: 'Bent-over Row',
    muscleGroup: 'Back',
    film: 'bent-over-row',
    age: 33,
    likedBy: ['mia', 'coach', 'emil'],
  },
  {
    owner: 'mia',
    name: 'Plank',
    muscleGroup: 'Core',
    film: 'plank',
    age: 30,
    likedBy: ['ana', 'jonas', 'yuki', 'sara'],
    comments: [['sara', 29, 'Twenty seconds today. Tomorrow thirty!']],
  },
  {
    owner: 'ben',
    name: 'Romanian Deadlift',
    muscleGroup: 'Back',
    film: 'deadlift',
    age: 28,
    likedBy: ['noah', 'coach', 'ana'],
  },
  {
    owner: 'kofi',
    name: 'Biceps Curl',
    muscleGroup: 'Arms',
    film: 'biceps-curl',
    age: 15,
    likedBy: ['ana', 'yuki'],
  },
  {
    owner: 'noah',
    name: 'Parallel Bar Dips',
    muscleGroup: 'Chest',
    film: 'parallel-bar-dips',
    age: 12,
    likedBy: ['ben', 'tomas', 'rosa'],
  },
  {
    owner: 'coach',
    name: 'Barbell Row',
    muscleGroup: 'Back',
    film: 'barbell-row',
    age: 9,
    likedBy: ['ana', 'jonas'],
  },
  {
    owner: 'emil',
    name: 'Lateral Raise',
    muscleGroup: 'Shoulders',
    film: 'lateral-raise',
    age: 5,
    likedBy: ['coach', 'jonas', 'rosa'],
    comments: [['coach', 4, 'Sixty-four and better form than most of my clients.']],
  },
  {
    owner: 'ben',
    name: 'Dumbbell Curl',
    muscleGroup: 'Arms',
    film: 'biceps-curl',
    age: 4,
    likedBy: ['noah'],
  },
  {
    owner: 'yuki',
    name: 'Jumping Jack',
    muscleGroup: 'Full body',
    film: 'jumping-jack',
    age: 1,
    likedBy: ['ana', 'mia', 'kofi', 'sara'],
    comments: [['yuki', 1, '@ana The warm-up that I meant. Not before coffee.']],
  },
  { owner: 'coach', name: 'Running', muscleGroup: 'Cardio', age: 1, likedBy: [] },
  { owner: 'coach', name: 'Cycling', muscleGroup: 'Cardio', age: 1, likedBy: [] },
  { owner: 'coach', name: 'Rowing', muscleGroup: 'Cardio', age: 1, likedBy: [] },
  { owner: 'coach', name: "Farmer's Carry", muscleGroup: 'Full body', age: 1, likedBy: [] },
  { owner: 'ben', name: 'Face Pull', muscleGroup: 'Shoulders', age: 1, likedBy: [] },
  { owner: 'ana', name: 'Single-leg Calf Raise', muscleGroup: 'Legs', age: 1, likedBy: [] },
];

/**
 * Puts ids in place of names such as "ana: Push-up". Lines whose exercise is gone are left out: what uses this may come
 * to data in which people have renamed and deleted exercises already.
 */
export function withExerciseIds<Line>(data: Data, lines: (Line & { exercise: string })[]) {
  // The keys are built from the usernames and names in the tables now, not from DEMO_EXERCISES.
  // Once "ana" has another username, "ana: Push-up" finds nothing. If one owner has two exercises
  // of the same name, the later one in the table wins, because a Map keeps the last value for a
  // key. Building it once spares a search through the table for each line.
  const ids = new Map(
    data
      .table(exercises)
      .all()
      .map(({ id, ownerId, name }) => [`${data.table(people).get(ownerId)?.username}: ${name}`, id]),
  );
  // Each line gives one result or none, and the order stays. The reference is taken out and the id
  // put in, while the other fields pass through: { exercise: 'ana: Push-up', sets: 3 } becomes {
  // sets: 3, exerciseId }.
  return lines.flatMap(({ exercise, ...line }) => {
    // The match is exact, including capitals and the single space after the colon.
    const exerciseId = ids.get(exercise);
    // Compared with undefined, which is what a Map returns for an unknown key. The empty list
    // makes flatMap drop the line, so the result may be shorter than the input and positions in
    // the two needn't agree.
    return exerciseId === undefined ? [] : [{ ...line, exerciseId }];
  });
}
