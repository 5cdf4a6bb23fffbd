import { addDays, mondayOf, weekdayOf } from '../../../clock';
import type { Answers } from '../goals';
import type { RunType } from '../records';
import type { Outing } from './oneRun';

/** A stretch of a runner's life in which the weeks were alike. */
interface Phase {
  weeks: number;
  /** From Monday to Sunday: an easy, long, tempo or interval run by its first letter, or none. */
  week: string;
  /** A usual week's kilometres, at first and at the end. Every fourth one is easier. */
  km: [number, number];
  by: Outing['by'];
}

/** Always on a Sunday. */
export interface DemoRace {
  weeksAgo: number;
  name: string;
  distanceM: number;
  notes?: string;
}

export interface DemoRunner {
  username: string;
  maxHr: number;
  /** What they can run 5 km in, in seconds: at first and now. */
  k5S: [number, number];
  /** The last one ends with this week, or with the one before the plan. */
  phases: Phase[];
  plan?: {
    /** How many weeks before this one it began. */
    weeks: number;
    by: Outing['by'];
    /** This week's latest session was missed, and the one before it cut short. */
    isBehind?: boolean;
    answers(today: string): Answers;
  };
  /** Metres of climbing in each kilometre of their long runs, where there are hills. */
  climbPerKm?: number;
  /** In the calendar. The plan leads to the one on its race day. */
  comingRaces?: { inWeeks: number; name: string; distanceM: number }[];
  races?: DemoRace[];
  /** The latest pair last. */
  shoes?: string[];
  /** What they write down, in this order. */
  notes?: Partial<Record<RunType, string[]>>;
}

export const sundayIn = (weeks: number, today: string) => addDays(mondayOf(today), 7 * weeks + 6);

/** Whoever looks in on a usual day of rest still finds a run to do. */
const DAYS_WITH: Record<number, number[]> = { 1: [0, 1, 3, 4, 6], 5: [0, 2, 3, 5, 6] };

export const DEMO_RUNNERS: DemoRunner[] = [
  {
    username: 'ana',
    maxHr: 190,
    k5S: [1690, 1435],
    phases: [
      { weeks: 8, week: '--e-e-l', km: [15, 24], by: 'gps' },
      { weeks: 14, week: 'e-t-e-l', km: [28, 50], by: 'gps' },
    ],
    plan: {
      weeks: 8,
      by: 'gps',
      isBehind: true,
      answers: (today) => ({
        goalType: 'race',
        raceDistanceM: 10_000,
        raceDate: sundayIn(6, today),
        targetTimeS: 49.5 * 60,
        runsPerWeek: 5,
        ability: 'intermediate',
        availableDays: DAYS_WITH[weekdayOf(today)] ?? [0, 1, 2, 3, 4, 6],
        progression: 'steady',
        pastInjuries: ['shin'],
      }),
    },
    comingRaces: [{ inWeeks: 6, name: 'Harbour 10K', distanceM: 10_000 }],
    races: [
      {
        weeksAgo: 19,
        name: 'Summer Night 5K',
        distanceM: 5000,
        notes: 'First bib since school. Started far too fast.',
      },
      {
        weeksAgo: 9,
        name: 'Lakeside 10K',
        distanceM: 10_000,
        notes: '52 and a bit! Could have talked less at the start.',
      },
    ],
    shoes: ['Blue ones', 'White ones'],
    notes: {
      easy: [
        'Kofi came along. We talked the whole way.',
        'Legs like wood after squats.',
        'Fog over the lake, could hardly see the path.',
        'Forgot my headphones. Nicer without, actually.',
        'Before work. Nobody out but me and the geese.',
        'Left shin a bit sore, kept it short of the pier.',
        'Hot. Two stops at the fountain.',
      ],
      long: [
        'Pancakes after. Worth every kilometre.',
        'Headwind all the way back.',
        'Took a gel at 8 km. Will not be doing that again.',
        'Felt like I could have gone on.',
        'Rain from the museum on. Shoes stuffed with newspaper.',
      ],
      tempo: ['Last kilometre was the quickest.', 'Went out too hard and paid for it.', 'Controlled. Finally.'],
      interval: ['Six of them. The fourth is always the worst.', 'Martin counted the pauses. Strictly.'],
      walk: ['With Mum, around the park.', 'Rest day. Coffee in hand.'],
    },
  },
  {
    username: 'ben',
    maxHr: 182,
    k5S: [2300, 2200],
    phases: [],
    plan: { weeks: 3, by: 'hand', answers: () => ({ goalType: 'beginner', ability: 'new', includeStrength: false }) },
    notes: {
      easy: [
        'Five minutes without stopping. FIVE.',
        'Rain, and I went anyway. Who am I?',
        'Dog joined for the last two.',
        'Slower than last time and it felt better.',
      ],
    },
  },
  {
    username: 'coach',
    maxHr: 172,
    k5S: [1240, 1275],
    phases: [
      { weeks: 141, week: 'e-t-e-l', km: [38, 46], by: 'watch' },
      { weeks: 5, week: '-------', km: [0, 0], by: 'watch' },
      { weeks: 62, week: 'e-t-e-l', km: [30, 46], by: 'watch' },
      { weeks: 53, week: 'eiet-el', km: [46, 54], by: 'gps' },
    ],
    races: [
      { weeksAgo: 246, name: 'Alster Spring Run', distanceM: 10_000 },
      { weeksAgo: 221, name: 'Harbour Half', distanceM: 21_097 },
      { weeksAgo: 195, name: 'Spring Marathon', distanceM: 42_195, notes: 'Wall at 34. Walked two bridges.' },
      { weeksAgo: 169, name: 'Harbour Half', distanceM: 21_097 },
      { weeksAgo: 143, name: 'Spring Marathon', distanceM: 42_195, notes: 'Even splits, for once.' },
      { weeksAgo: 117, name: 'Old Town 5K', distanceM: 5000 },
      { weeksAgo: 91, name: 'Spring Marathon', distanceM: 42_195 },
      { weeksAgo: 64, name: 'Harbour Half', distanceM: 21_097 },
      {
        weeksAgo: 45,
        name: 'Frozen Lake 10K',
        distanceM: 10_000,
        notes: 'Ice on the last corner. Everybody was careful.',
      },
      {
        weeksAgo: 31,
        name: 'Lakefront Half',
        distanceM: 21_097,
        notes: 'Paced Rosa to her best. She never looked back.',
      },
      { weeksAgo: 19, name: 'Summer Night 5K', distanceM: 5000 },
      { weeksAgo: 9, name: 'Lakeside 10K', distanceM: 10_000, notes: 'Ana is coming closer.' },
    ],
    shoes: ['Old grey pair', 'Grey pair', 'Black pair', 'Trail pair', 'Orange pair'],
    notes: {
      easy: ['Slow on purpose.', 'With the morning group.', 'Knee quiet.'],
      long: ['Two hours, no watch face.', 'Last 5 at marathon pace.'],
      interval: ['8 x 400, jog back.', '5 x 1000. Stopped at four.'],
      tempo: ['20 minutes at threshold.'],
    },
  },
  {
    username: 'mia',
    maxHr: 195,
    k5S: [1190, 1165],
    phases: [{ weeks: 10, week: 'eie-tel', km: [48, 62], by: 'gps' }],
    races: [
      { weeksAgo: 9, name: 'Lakeside 10K', distanceM: 10_000, notes: 'Under 41. Finally!' },
      { weeksAgo: 3, name: 'Pier 10K', distanceM: 10_000, notes: 'Windy, and still under 41.' },
    ],
    shoes: ['Pink pair'],
    notes: { long: ['Sunrise at the harbour. Worth the alarm.'], interval: ['Track was closed, so: the pier.'] },
  },
  {
    username: 'kofi',
    maxHr: 193,
    k5S: [1560, 1500],
    phases: [{ weeks: 8, week: '-e-e--l', km: [14, 22], by: 'gps' }],
    races: [{ weeksAgo: 3, name: 'Pier 10K', distanceM: 10_000, notes: 'My first 10. Mia waited with water.' }],
    notes: { easy: ['Ana sets the pace, I do the talking.', 'After football. Never again after football.'] },
  },
  {
    username: 'yuki',
    maxHr: 198,
    k5S: [1480, 1440],
    phases: [{ weeks: 7, week: 'e-t-e-l', km: [24, 32], by: 'watch' }],
    climbPerKm: 24,
    notes: { easy: ['Along the river. Two herons.'], long: ['Up to the shrine and back. My calves!'] },
  },
  {
    username: 'jonas',
    maxHr: 188,
    k5S: [1530, 1500],
    phases: [{ weeks: 6, week: '--e---l', km: [12, 16], by: 'watch' }],
    notes: { easy: ['Would have been quicker by bike.'] },
  },
];
