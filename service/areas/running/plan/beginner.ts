import { addDays, mondayOf } from '../../../clock';
import type { Goal } from '../records';
import type { PlanRun } from './fitness';
import { step, toTenth, type Session } from './sessions';

interface Lesson {
  jogs: number;
  jogMin: number;
  walkS: number;
}

/** From one-minute jogs to half an hour without a break. */
const LESSONS: readonly Lesson[] = [
  { jogs: 8, jogMin: 1, walkS: 90 },
  { jogs: 6, jogMin: 2, walkS: 90 },
  { jogs: 5, jogMin: 3, walkS: 90 },
  { jogs: 4, jogMin: 5, walkS: 120 },
  { jogs: 3, jogMin: 7, walkS: 120 },
  { jogs: 2, jogMin: 11, walkS: 120 },
  { jogs: 1, jogMin: 20, walkS: 0 },
  { jogs: 1, jogMin: 25, walkS: 0 },
  { jogs: 1, jogMin: 30, walkS: 0 },
];
export const LESSON_WEEKS = LESSONS.length;

const JOG_S_PER_KM = 450;
const WALK_S_PER_KM = 630;
const WALK_AROUND_S = 300;

/** Monday, Wednesday and Saturday, or the days that the runner has. */
export function lessonDays(availableDays: number[]): number[] {
  const usual = [0, 2, 5];
  if (availableDays.length === 0 || usual.every((day) => availableDays.includes(day))) return usual;
  const days = [...availableDays].sort((a, b) => a - b);
  if (days.length <= 3) return days;
  return [days[0]!, days[Math.floor((days.length - 1) / 2)]!, days.at(-1)!];
}

/** The session of a week, from 1. */
export function lessonOf(week: number): Session {
  const { jogs, jogMin, walkS } = LESSONS[Math.min(week, LESSON_WEEKS) - 1]!;
  const walkedS = 2 * WALK_AROUND_S + (jogs - 1) * walkS;
  const joggedS = jogs * jogMin * 60;
  const breaks = walkS % 60 === 0 ? `${walkS / 60} min` : `${walkS} s`;
  const isWhole = jogs === 1;
  const jog = isWhole ? `${jogMin} min jog without a break` : `${jogs} × ${jogMin} min easy jog`;
  return {
    runType: 'easy',
    distanceKm: toTenth(joggedS / JOG_S_PER_KM + walkedS / WALK_S_PER_KM),
    pace: null,
    wholePace: null,
    timeS: joggedS + walkedS,
    structure: `5 min walk · ${jog}${isWhole ? '' : ` / ${breaks} walk`} · 5 min walk`,
    steps: [
      step('warmup', '5 min brisk walk', { durationS: WALK_AROUND_S }),
      step('work', jog, {
        durationS: jogMin * 60,
        reps: isWhole ? null : jogs,
        restS: isWhole ? null : walkS,
      }),
      step('cooldown', '5 min walk', { durationS: WALK_AROUND_S }),
    ],
    briefing: isWhole
      ? 'No walking breaks any more. Go so slowly that you could talk all the way: time on your feet is all that counts.'
      : 'Jog slowly enough to talk, and take every walking break, also when you feel fine. Your lungs are quick to learn; tendons and joints need these weeks.',
  };
}

export interface LessonWeek {
  /** From 0, counted from the plan's first week. */
  index: number;
  monday: string;
  /** From 1 to 9. */
  lesson: number;
  graduated: boolean;
}

/**
 * The weeks of the walk-run programme until that of the day `until`. A week in which fewer than two sessions were done
 * comes again. From this week on they are taken as done.
 */
export function lessonWeeks(goal: Goal, runs: readonly PlanRun[], today: string, until: string): LessonWeek[] {
  const daysRun = new Map<string, Set<string>>();
  for (const { date } of runs) {
    if (date < goal.startedOn) continue;
    const monday = mondayOf(date);
    daysRun.set(monday, (daysRun.get(monday) ?? new Set()).add(date));
  }
  const weekdays = lessonDays(goal.availableDays);
  const enough = Math.min(2, weekdays.length);
  const thisMonday = mondayOf(today);
  const weeks: LessonWeek[] = [];
  let lesson = 1;
  let graduated = false;
  for (let monday = mondayOf(goal.startedOn), index = 0; monday <= until; monday = addDays(monday, 7), index += 1) {
    const done = daysRun.get(monday)?.size ?? 0;
    const isLast = lesson === LESSON_WEEKS;
    graduated ||= isLast && done >= weekdays.length;
    weeks.push({ index, monday, lesson, graduated });
    // Who began in the middle of a week may have too few days left in it.
    const left = weekdays.filter((weekday) => addDays(monday, weekday) >= goal.startedOn).length;
    const willBeDone = monday >= thisMonday && left >= enough;
    if (done < enough && !willBeDone) continue;
    if (isLast) graduated = true;
    else lesson += 1;
  }
  return weeks;
}
