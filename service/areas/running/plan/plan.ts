import { addDays, mondayOf } from '../../../clock';
import { paceOf, type Goal } from '../records';
import { lessonDays, lessonOf, lessonWeeks, type LessonWeek } from './beginner';
import { fitnessOn, pacesFor, projectedTime, trainingK5, type Fitness, type Paces, type PlanRun } from './fitness';
import { scheduleWeek } from './schedule';
import { madeEasy, type Session } from './sessions';
import { hardRaces, History, isRunOf, raceOf, withRacesNamed, type HardRace, type Race } from './history';
import { matchRuns, outingOf, shareOf, WHOLE_SHARE, type Outing } from './matching';
import { weeksUntil, weekVolumes, type WeekVolume } from './volume';

/** The day's recovery, as far as it concerns running. */
export interface Readiness {
  band: 'green' | 'neutral' | 'amber' | 'red';
  note: string;
  /** Scores were low all week, and the runner lets the plan follow them. */
  holdsVolume: boolean;
}

export interface Runner {
  goal: Goal;
  /** In any order. */
  runs: readonly PlanRun[];
  /** Where the runner is. */
  today: string;
  maxHr: number;
  readiness: Readiness | null;
  /** Those in the runner's calendar. */
  races?: readonly Race[];
}

export type PlanWeek = WeekVolume | LessonWeek;

/** A session and what was run of it. */
export interface PlannedDay {
  day: string;
  session: Session;
  swapped: boolean;
  ran: { distanceM: number; durationS: number } | null;
  completed: boolean;
  /** Seconds a kilometre; null as long as too little was run to hold it against the session's. */
  comparablePace: number | null;
}

/** A run that has less of its session is a jog round the block, and says nothing about the session's pace. */
const COMPARABLE_SHARE = 0.5;

/** The plan of one runner on one day. What several answers need is worked out once. */
export class Plan {
  readonly runner: Runner;
  readonly goal: Goal;
  readonly history: History;
  private readonly races: HardRace[];
  private readonly runsByDay = new Map<string, PlanRun[]>();
  private readonly fitnessByDay = new Map<string, Fitness>();
  private readonly sessions = new WeakMap<PlanWeek, Map<string, Session>>();

  constructor(runner: Runner) {
    const { goal, races = [], today } = runner;
    const own = raceOf(goal);
    const runs = withRacesNamed(runner.runs, own ? [...races, own] : races);
    this.runner = { ...runner, runs };
    this.goal = goal;
    this.history = new History(runs);
    this.races = hardRaces(goal, runs, today);
    for (const run of runs) {
      const others = this.runsByDay.get(run.date);
      if (others) others.push(run);
      else this.runsByDay.set(run.date, [run]);
    }
  }

  /** From the plan's first week to that of the day `until`. */
  weeks(until: string): PlanWeek[] {
    const { goal, history, races } = this;
    const { readiness, runs, today } = this.runner;
    if (goal.goalType === 'beginner') return lessonWeeks(goal, runs, today, until);
    const longestOf = (week: WeekVolume) =>
      Math.max(0, ...[...this.sessionsOf(week).values()].map(({ distanceKm }) => distanceKm));
    return weekVolumes({ goal, history, longestOf, races, today, isWorn: readiness?.holdsVolume }, until);
  }

  /** The week that the runner is in. Whoever began when its last running day was over is shown the next one. */
  currentWeeks(): PlanWeek[] {
    const { startedOn } = this.goal;
    const { today } = this.runner;
    // Who flies west may be a day before the one on which they began.
    const weeks = this.weeks(today < startedOn ? startedOn : today);
    const isStart = weeks.length === 1 && this.daysOf(weeks[0]!).length === 0;
    return isStart ? this.weeks(addDays(mondayOf(startedOn), 7)) : weeks;
  }

  /** What the runner is up to in a usual week, now. */
  get levelKm(): number {
    const week = this.currentWeeks().at(-1)!;
    return 'lesson' in week ? 0 : week.levelKm;
  }

  fitnessOn(day: string): Fitness {
    const fitness = this.fitnessByDay.get(day) ?? fitnessOn(day, this.runner.runs, this.goal);
    this.fitnessByDay.set(day, fitness);
    return fitness;
  }

  /** What the runner is good for now, with today's run. */
  get fitness(): Fitness {
    return this.fitnessOn(addDays(this.runner.today, 1));
  }

  /** When the runner would race on that day. */
  predict(distanceM: number, date: string): number {
    const { today } = this.runner;
    return projectedTime(distanceM, this.fitness.k5S, weeksUntil(today, date));
  }

  /** What the runs before a past race promised for it. */
  predictBefore(distanceM: number, date: string): number {
    return projectedTime(distanceM, this.fitnessOn(date).k5S, 0);
  }

  sessionsOf(week: PlanWeek): Map<string, Session> {
    const sessions = this.sessions.get(week) ?? this.scheduled(week);
    this.sessions.set(week, sessions);
    return sessions;
  }

  private scheduled(week: PlanWeek): Map<string, Session> {
    const { goal } = this;
    if ('lesson' in week) {
      const session = lessonOf(week.lesson);
      return new Map(lessonDays(goal.availableDays).map((weekday) => [addDays(week.monday, weekday), session]));
    }
    return scheduleWeek(week, goal, this.races, this.pacesIn(week.monday));
  }

  /** A week's sessions with what was run of them. What lay before the plan, or before its last change, can't be missed. */
  daysOf(week: PlanWeek): PlannedDay[] {
    const { changedOn, swappedDays } = this.goal;
    const sessions = [...this.sessionsOf(week)].map(([day, planned]) => {
      const swapped = planned.runType !== 'easy' && swappedDays.includes(day);
      return { day, swapped, session: swapped ? madeEasy(planned, this.pacesIn(week.monday)) : planned };
    });
    const ran = matchRuns(sessions, this.outingsIn(week), this.goal);
    return sessions
      .map((one) => ({ ...one, ...resultOf(one.session, ran.get(one.day)) }))
      .filter((one) => one.ran !== null || one.day >= changedOn);
  }

  /** What was run in a week, by day. Only who learns to run has walks in the plan. */
  outingsIn(week: PlanWeek): Map<string, Outing> {
    const days = [0, 1, 2, 3, 4, 5, 6].map((weekday) => addDays(week.monday, weekday));
    return new Map(
      days.flatMap((day) => {
        const runs = (this.runsByDay.get(day) ?? []).filter(({ runType }) => 'lesson' in week || runType !== 'walk');
        return runs.length > 0 ? [[day, outingOf(runs)] as const] : [];
      }),
    );
  }

  daysRunIn(monday: string): number {
    return [0, 1, 2, 3, 4, 5, 6].filter((day) => this.runsByDay.has(addDays(monday, day))).length;
  }

  /** The run that was a race's, if there is one. */
  raceRun({ date, distanceM }: Race): PlanRun | undefined {
    const distance = (run: PlanRun) => Math.abs(run.distanceM / distanceM - 1);
    const runs = (this.runsByDay.get(date) ?? []).filter((run) => isRunOf({ date, distanceM }, run));
    return runs.sort((a, b) => distance(a) - distance(b))[0];
  }

  /**
   * They stay as they were on the week's Monday, so that a session doesn't change from day to day. A check-in or a
   * changed goal reads the runs anew.
   */
  private pacesIn(monday: string): Paces {
    const { changedOn, lastCheckIn, paceAdjustSPerKm } = this.goal;
    const asked = [changedOn, lastCheckIn].flatMap((day) => (day && mondayOf(day) === monday ? addDays(day, 1) : []));
    const tomorrow = addDays(this.runner.today, 1);
    const [latest = monday] = [monday, ...asked].sort().reverse();
    const { k5S } = this.fitnessOn(latest < tomorrow ? latest : tomorrow);
    return pacesFor(trainingK5(k5S, this.goal), paceAdjustSPerKm);
  }
}

function resultOf(session: Session, ran: Outing | undefined): Pick<PlannedDay, 'ran' | 'completed' | 'comparablePace'> {
  if (!ran) return { ran: null, completed: false, comparablePace: null };
  const share = shareOf(ran, session);
  return { ran, completed: share >= WHOLE_SHARE, comparablePace: share < COMPARABLE_SHARE ? null : paceOf(ran) };
}
