/*
 * Turns the server's answer for Home into a typed summary, so that the panels need not check raw
 * fields. Each block that is there is read by its own converter, and a block that is missing
 * becomes null, which the screen takes as nothing to show. Inside a block, null marks a value that
 * is unknown where 0 would be misleading. The home store runs its answers through here before they
 * reach the copy that it shows from.
 */
import { read } from '@/core/api/fields';
import type { Standing } from '@/core/contract/goals';
import type { LocalDate } from '@/core/localDate';
import { standingFrom } from '@/nutrition/standing';

/** All that Home shows of one day. A block is null where there is nothing to tell yet. */
export interface HomeSummary {
  /**
   * Home shows its card only when this is there and its currentDays is above 0.
   */
  activityStreak: ActivityStreak | null;
  nutrition: NutritionToday | null;
  weight: BodyWeight | null;
  running: RunningWeek | null;
  lifting: Lifting | null;
  /** Oldest first. */
  heatmap: ActiveDay[];
  /** As the server sends it, for the readiness hero. */
  readiness: unknown;
}

/**
 * The streak card takes these fields as its props, so a field renamed here has to be renamed there
 * as well.
 */
export interface ActivityStreak {
  currentDays: number;
  longestDays: number;
  /** A missed day that a freeze can still repair. */
  repairDate: LocalDate | null;
  freezesRemaining: number;
}

export interface NutritionToday {
  todayCalories: number;
  /** 0 without a goal, and so for protein. */
  goalCalories: number;
  todayProteinG: number;
  goalProteinG: number;
  streak: { currentDays: number; longestDays: number };
}

export interface BodyWeight {
  /**
   * Null when the server sends none, so that a missing trend is not drawn as a weight of 0 kg.
   */
  trendWeightKg: number | null;
  weeklyChangeKg: number | null;
  /**
   * The weights alone, in the order in which the server lists them, without their dates.
   */
  entries: number[];
  startWeightKg: number | null;
  targetWeightKg: number | null;
  etaDate: LocalDate | null;
  standing: Standing;
}

export interface RunningWeek {
  weekKm: number;
  /**
   * Comes from the block's nested streak, while longestKm and the three fields after it come from
   * its records.
   */
  currentWeeks: number;
  longestKm: number | null;
  est5kS: number | null;
  est10kS: number | null;
  bestPaceSPerKm: number | null;
  /**
   * Null when the running block carries no race; the rest of the block stands without it.
   */
  race: RaceAhead | null;
}

export interface RaceAhead {
  raceLabel: string;
  raceDate: LocalDate;
  daysToRace: number;
  predictedTimeS: number | null;
  /** 0 without one. */
  targetTimeS: number;
  targetKm: number | null;
  completionPct: number | null;
}

export interface Lifting {
  exerciseCount: number;
  /** As the server writes it. */
  lastSessionDate: string;
}

export interface ActiveDay {
  date: LocalDate;
  ran: boolean;
  loggedFood: boolean;
  weighedIn: boolean;
}

/**
 * Taken from read itself, so the converters follow whatever readers it offers.
 */
type Fields = ReturnType<typeof read>;

/**
 * Anything but an object counts as a missing block. The second test is for null, whose typeof is
 * 'object' too.
 */
const blockOf = <Block>(value: unknown, toBlock: (fields: Fields) => Block): Block | null =>
  typeof value === 'object' && value ? toBlock(read(value)) : null;

/**
 * An empty or missing repairDate becomes null, the one value for "no day to repair" that the card
 * and the store's repair have to deal with.
 */
const toStreak = ({ number, text }: Fields): ActivityStreak => ({
  currentDays: number('currentDays'),
  longestDays: number('longestDays'),
  repairDate: text('repairDate') || null,
  freezesRemaining: number('freezesRemaining'),
});

const toNutrition = ({ number, value }: Fields): NutritionToday => {
  // The type promises a streak in each nutrition block, so one is built here without a null case.
  const streak = read(value('streak'));
  return {
    todayCalories: number('todayCalories'),
    goalCalories: number('goalCalories'),
    todayProteinG: number('todayProteinG'),
    goalProteinG: number('goalProteinG'),
    streak: { currentDays: streak.number('currentDays'), longestDays: streak.number('longestDays') },
  };
};

/**
 * Takes the raw block and not its readers, because standingFrom works out the standing from the
 * same block.
 */
const toWeight = (answer: unknown): BodyWeight => {
  const { list, number, text } = read(answer);
  // The null passed as the second argument is what a missing number turns into. An etaDate that is
  // empty becomes null as well, so there is one way to say that no arrival is known.
  return {
    trendWeightKg: number('trendWeightKg', null),
    weeklyChangeKg: number('weeklyChangeKg', null),
    entries: list('entries', (entry) => read(entry).number('weightKg', null)),
    startWeightKg: number('startWeightKg', null),
    targetWeightKg: number('targetWeightKg', null),
    etaDate: text('etaDate') || null,
    standing: standingFrom(answer),
  };
};

const toRace = ({ number, text }: Fields): RaceAhead => ({
  raceLabel: text('raceLabel'),
  raceDate: text('raceDate'),
  daysToRace: number('daysToRace'),
  predictedTimeS: number('predictedTimeS', null),
  targetTimeS: number('targetTimeS'),
  targetKm: number('targetKm', null),
  completionPct: number('completionPct', null),
});

const toRunning = ({ number, value }: Fields): RunningWeek => {
  // The records may be missing while the week has kilometres, and each of them then comes out as
  // null.
  const records = read(value('records'));
  return {
    weekKm: number('weekKm'),
    currentWeeks: read(value('streak')).number('currentWeeks'),
    longestKm: records.number('longestKm', null),
    est5kS: records.number('est5kS', null),
    est10kS: records.number('est10kS', null),
    bestPaceSPerKm: records.number('bestPaceSPerKm', null),
    race: blockOf(value('race'), toRace),
  };
};

const toDay = (day: object): ActiveDay => {
  // One entry of the heatmap: a date and three independent flags, so a day can count for running
  // and food at once.
  const { flag, text } = read(day);
  return { date: text('date'), ran: flag('ran'), loggedFood: flag('loggedFood'), weighedIn: flag('weighedIn') };
};

/**
 * The blocks are read independently of each other, so one that is missing leaves the others as
 * they are. The readiness is handed on unread, and whoever shows it has to check its shape.
 */
export function summaryFromAnswer(answer: unknown): HomeSummary {
  const { list, value } = read(answer);
  return {
    activityStreak: blockOf(value('activityStreak'), toStreak),
    nutrition: blockOf(value('nutrition'), toNutrition),
    weight: value('weight') ? toWeight(value('weight')) : null,
    running: blockOf(value('running'), toRunning),
    lifting: blockOf(value('lifting'), ({ number, text }) => ({
      exerciseCount: number('exerciseCount'),
      lastSessionDate: text('lastSessionDate'),
    })),
    heatmap: list('heatmap', toDay),
    readiness: value('readiness'),
  };
}
