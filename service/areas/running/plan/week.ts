import { addDays, daysBetween } from '../../../clock';
import { paceOf } from '../records';
import { LESSON_WEEKS } from './beginner';
import { projectedTime, timeOver } from './fitness';
import { deviationFrom, hasHotEasyRuns, paceInsight, paceNote } from './insight';
import type { Plan, PlannedDay, PlanWeek } from './plan';
import { toTenth } from './sessions';
import { strengthDays } from './strength';
import { recoveredOn, sum } from './history';
import type { WeekVolume } from './volume';

/** How long the plan shows a race's result once its recovery is over. */
const RESULT_SHOWN_DAYS = 14;
/** A target this much faster than what training will bring isn't trained for. */
const AMBITIOUS = 0.96;

/** The week that the app shows. */
export function currentWeek(plan: Plan) {
  const { goal, history } = plan;
  const { maxHr, readiness, runs, today } = plan.runner;
  const weeks = plan.currentWeeks();
  const week = weeks.at(-1)!;
  const lastMonday = addDays(week.monday, -7);
  const days = plan.daysOf(week);
  const volume = 'lesson' in week ? null : week;
  const lesson = 'lesson' in week ? week : null;

  const { fromRuns, k5S } = plan.fitness;
  const distanceM = goal.raceDistanceM ?? 5000;
  const isRace = goal.goalType === 'race' && goal.raceDate !== null;
  const projectedRaceTimeS = isRace ? plan.predict(distanceM, goal.raceDate!) : projectedTime(distanceM, k5S, 0);
  const raceResult = isRace ? resultOf(plan) : null;
  const isOver = raceResult !== null || (isRace && goal.raceDate! < today);
  const isHot = hasHotEasyRuns(runs, today, maxHr);
  const insight = paceInsight(deviations(plan, weeks));
  const showsStrength = goal.includeStrength && volume?.reason !== 'race_week' && volume?.reason !== 'recovery';

  return {
    weekStart: week.monday,
    weeksToRace: isOver ? null : (volume?.weeksToRace ?? null),
    targetKm: Math.round(sum(days.map(({ session }) => session.distanceKm))),
    schedule: days.map((day) => dayRecord(day, today)),
    est5KS: k5S,
    fitnessFromData: fromRuns,
    projectedRaceTimeS,
    fitnessRaceTimeS: Math.round(timeOver(distanceM, k5S)),
    targetAmbitious: isRace && !isOver && (goal.targetTimeS ?? Infinity) < projectedRaceTimeS * AMBITIOUS,
    completionPct: completionOf(plan, week, days),
    lastWeekKm: toTenth(history.kmIn(lastMonday)),
    // Who runs the easy days too hard needs no faster ones.
    paceInsight: isHot && insight?.status === 'ahead' ? null : insight,
    fatigueHold: volume?.reason === 'fatigue_hold',
    easyHrNote: isHot,
    paceAdjustSPerKm: goal.paceAdjustSPerKm,
    beginnerWeek: lesson?.lesson ?? null,
    beginnerTotalWeeks: lesson && LESSON_WEEKS,
    graduated: lesson?.graduated ?? false,
    phase: phaseOf(week),
    raceResult,
    weeklyReview: reviewOf(plan, weeks),
    strengthDays: showsStrength
      ? strengthDays(week, plan.sessionsOf(week), goal.availableDays).filter(({ day }) => day >= goal.startedOn)
      : [],
    readiness: readiness && { band: readiness.band, note: readiness.note },
  };
}

export type CurrentWeek = ReturnType<typeof currentWeek>;

/** Whether the nine weeks of learning to run are done. */
export function hasGraduated(plan: Plan): boolean {
  const week = plan.currentWeeks().at(-1)!;
  return 'lesson' in week && week.graduated;
}

export function phaseOf(week: PlanWeek): string {
  if ('lesson' in week) return week.lesson < 7 ? 'walk & run' : 'non-stop';
  const named: Partial<Record<WeekVolume['reason'], string>> = {
    race_week: 'race week',
    taper: 'taper',
    recovery: 'recovery',
    cutback: 'easier week',
  };
  const { reason, weeksToRace } = week;
  return named[reason] ?? (weeksToRace === null || weeksToRace > 9 ? 'base' : weeksToRace > 4 ? 'build' : 'peak');
}

function dayRecord({ comparablePace, completed, day, ran, session, swapped }: PlannedDay, today: string) {
  const { briefing, distanceKm, pace, runType, steps, structure, wholePace } = session;
  const isOpen = ran === null;
  return {
    day,
    runType,
    distanceKm,
    paceLoSPerKm: pace?.[0] ?? null,
    paceHiSPerKm: pace?.[1] ?? null,
    completed,
    partial: ran !== null && !completed,
    due: isOpen && day <= today,
    skipped: isOpen && day < today,
    swapped,
    actual: ran && { distanceKm: toTenth(ran.distanceM / 1000), paceSPerKm: paceOf(ran) },
    paceNote: comparablePace && wholePace ? paceNote(runType, wholePace, comparablePace) : null,
    structure,
    steps,
    briefing,
  };
}

/** By sessions, or by kilometres when more was run than the sessions asked for. */
function completionOf(plan: Plan, week: PlanWeek, days: PlannedDay[]): number | null {
  const planned = sum(days.map(({ session }) => session.distanceKm));
  const done = days.map(({ completed, ran, session: { distanceKm } }) =>
    completed ? distanceKm : Math.min(distanceKm, (ran?.distanceM ?? 0) / 1000),
  );
  if (planned === 0) return null;
  const since = [...plan.outingsIn(week)].filter(([day]) => day >= plan.goal.changedOn);
  const ranKm = 'lesson' in week ? 0 : sum(since.map(([, { distanceM }]) => distanceM / 1000));
  return Math.min(100, Math.round((100 * Math.max(sum(done), ranKm)) / planned));
}

/** How far the planned runs of the last weeks were from their paces, oldest first. */
function deviations(plan: Plan, weeks: PlanWeek[]): number[] {
  const { changedOn, paceInsightAnsweredOn } = plan.goal;
  return weeks
    .slice(-4)
    .flatMap((week) => plan.daysOf(week))
    .filter(({ day }) => day >= changedOn && day > (paceInsightAnsweredOn ?? ''))
    .sort((a, b) => a.day.localeCompare(b.day))
    .flatMap(({ comparablePace, session: { runType, wholePace } }) =>
      comparablePace && wholePace && runType !== 'race' ? deviationFrom(wholePace, comparablePace) : [],
    );
}

function resultOf(plan: Plan) {
  const { raceDate, raceDistanceM, targetTimeS } = plan.goal;
  const { today } = plan.runner;
  const race = { date: raceDate!, distanceM: raceDistanceM! };
  const recovered = recoveredOn(race);
  const run = race.date <= today && today <= addDays(recovered, RESULT_SHOWN_DAYS) ? plan.raceRun(race) : undefined;
  if (!run) return null;
  return {
    distanceKm: toTenth(race.distanceM / 1000),
    timeS: Math.round(run.durationS),
    targetTimeS,
    deltaS: targetTimeS && Math.round(run.durationS) - targetTimeS,
    recoveryDaysLeft: Math.max(0, daysBetween(today, recovered)),
  };
}

/** Fitness that changes by less than this holds. */
const NOTICEABLE = 0.01;

function reviewOf(plan: Plan, weeks: PlanWeek[]) {
  const [week, lastWeek] = weeks.toReversed();
  const { currentInjuries, startedOn } = plan.goal;
  const planned = lastWeek ? [...plan.sessionsOf(lastWeek).keys()].filter((day) => day >= startedOn).length : 0;
  if (!week || !lastWeek || planned === 0) return null;
  // The same time as everywhere else, with this week's runs.
  const { fromRuns, k5S } = plan.fitness;
  const change = k5S / plan.fitnessOn(addDays(week.monday, -28)).k5S - 1;
  const reason = 'lesson' in week ? 'beginner_progress' : week.reason;
  const lastWeekKm = plan.history.kmIn(lastWeek.monday);
  // Of a week in which the plan began, nobody can have run all.
  const isWhole = startedOn <= lastWeek.monday;
  const askedIn = (one: PlanWeek) => sum([...plan.sessionsOf(one).values()].map((session) => session.distanceKm));
  // Whoever skipped a run is asked for the same again, not for half as much more.
  const changePct = Math.round((askedIn(week) / Math.max(lastWeekKm, askedIn(lastWeek)) - 1) * 100);
  return {
    lastWeekKm: toTenth(lastWeekKm),
    // A session that moved to another day is done, too.
    lastWeekSessionsDone: Math.min(planned, plan.daysRunIn(lastWeek.monday)),
    lastWeekSessionsPlanned: planned,
    feltHard: plan.history.feltHard(lastWeek.monday),
    reason,
    reasonDelta:
      reason !== 'growth' || !isWhole ? null : currentInjuries.length > 0 ? Math.min(0, changePct) : changePct,
    anchorK5S: fromRuns ? k5S : null,
    anchorTrend: !fromRuns ? null : change < -NOTICEABLE ? 'improving' : change > NOTICEABLE ? 'decaying' : 'holding',
  };
}
