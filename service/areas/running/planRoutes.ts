/*
 * Answers the requests about a person's running plan. The routes that change the goal share one
 * path: they take the day from the body, write to the stored goal, and let planRecord read it
 * again, so that the answer already shows the change. Setup and preview both build their goal in
 * `answered`, but only setup saves it. Routes that need a running plan start from `activeGoal`,
 * whose refusal ends the request before anything is written.
 */
import type { Area } from '../../area';
import type { Data } from '../../data';
import { changes, day, distinct, flag, inCamelCase, listOf, nullable, number, oneOf, record } from '../../input';
import type { Person } from '../people/records';
import { Refusal } from '../../refusal';
import { dayAsked, dayIn } from './clientDate';
import { addDays } from '../../clock';
import { changedGoal, goalOf, labelOf, planOf, RACE_DISTANCES, saveGoal, undoChange, type Answers } from './goals';
import { outlook, variants } from './plan/outlook';
import { distanceNote } from './plan/reach';
import { currentWeek, hasGraduated } from './plan/week';
import { goals, type Goal, type GoalRow } from './records';
import { addStrengthWorkout } from './strengthWorkout';

const bodyParts = distinct(listOf(oneOf('knee', 'shin', 'ankle', 'foot', 'hip', 'back', 'hamstring', 'calf')));
/**
 * The names are in camel case because `answered` converts the body before this reads it. A target
 * of 0 is let through on purpose: it means no target, and `answered` turns it into null.
 */
const readAnswers = changes({
  goalType: oneOf('race', 'fitness', 'beginner'),
  raceDistanceM: nullable(number({ min: 1, max: 1_000_000, whole: true }), null),
  raceDate: nullable(day, null),
  targetTimeS: nullable(number({ min: 0, max: 48 * 3600, whole: true }), null),
  runsPerWeek: nullable(number({ min: 2, max: 6, whole: true }), null),
  includeStrength: flag,
  ability: oneOf('new', 'beginner', 'intermediate', 'advanced', 'elite'),
  seedK5S: number({ min: 720, max: 4000 }),
  availableDays: distinct(listOf(number({ min: 0, max: 6, whole: true }))),
  progression: oneOf('gradual', 'steady', 'progressive'),
  currentInjuries: bodyParts,
  pastInjuries: bodyParts,
});
const readAccepted = record({ accept: flag });
const readDay = record({ day });

/**
 * This is 730 days. A race exactly that far ahead is accepted, and one 731 days ahead is refused.
 */
const FURTHEST_RACE_DAYS = 2 * 365;

/**
 * Checks the goal after the answers are merged into it, so values kept from an earlier setup are
 * tested too. An empty list of days means any day and passes; a list of one does not. The first
 * rule that fails is the one reported.
 */
function refuseImpossible(goal: Goal, today: string): void {
  if (goal.availableDays.length === 1) throw new Refusal(400, 'Pick at least 2 days.');
  if (goal.goalType !== 'race') return;
  // A null distance is looked up as 0, so that it takes the same test as a number that isn't
  // listed.
  if (!RACE_DISTANCES.includes(goal.raceDistanceM ?? 0)) throw new Refusal(400, 'Choose your race distance.');
  if (!goal.raceDate) throw new Refusal(400, 'Choose your race day.');
  // Days are "YYYY-MM-DD" strings, so comparing them as text orders them by date. Tomorrow is the
  // earliest day that passes.
  if (goal.raceDate <= today) throw new Refusal(400, 'Your race day must lie ahead.');
  if (goal.raceDate > addDays(today, FURTHEST_RACE_DAYS)) {
    throw new Refusal(400, 'Your race day is more than two years away. Choose one that is closer.');
  }
}

/** The whole plan as the app keeps it. */
function planRecord(data: Data, viewer: Person, today: string) {
  const goal = goalOf(data, viewer.id);
  if (!goal) return { goal: null, week: null, canUndo: false };
  // A disabled goal is still sent with all its choices, but its week is null and no plan is
  // computed for it.
  const plan = goal.enabled ? planOf(data, viewer, goal, today) : null;
  return {
    goal: {
      goalType: goal.goalType,
      raceDistanceM: goal.raceDistanceM,
      raceLabel: labelOf(data, goal),
      raceDate: goal.raceDate,
      targetTimeS: goal.targetTimeS,
      runsPerWeek: goal.runsPerWeek,
      includeStrength: goal.includeStrength,
      ability: goal.ability,
      availableDays: goal.availableDays,
      progression: goal.progression,
      currentInjuries: goal.currentInjuries,
      pastInjuries: goal.pastInjuries,
      enabled: goal.enabled,
      lastCheckIn: goal.lastCheckIn,
    },
    week: plan && { ...currentWeek(plan), distanceNote: distanceNote(plan) },
    canUndo: goal.former !== null,
  };
}

/** The training plan. It isn't kept anywhere: every answer is worked out from the goal and the runs. */
export const area: Area = {
  routes(app, { data }) {
    // A goal that was never set and one that is disabled get the same 404.
    const activeGoal = (viewer: Person): Readonly<GoalRow> => {
      const goal = goalOf(data, viewer.id);
      if (!goal?.enabled) throw new Refusal(404, 'There is no training plan.');
      return goal;
    };
    const answered = (viewer: Person, body: unknown): Goal => {
      const today = dayIn(body);
      const answers: Answers = readAnswers(inCamelCase(body));
      const known = goalOf(data, viewer.id);
      // Only the first setup has to name a goal type. Later changes may leave it out, since there
      // is a goal to merge them into.
      if (!known && !answers.goalType) throw new Refusal(400, 'Choose what you train for.');
      if (answers.targetTimeS === 0) answers.targetTimeS = null;
      // Whether the runner has graduated is judged by the plan of the old goal, before the answers
      // change it. Without a known goal, planOf isn't called at all.
      const goal = changedGoal(known, answers, today, known && hasGraduated(planOf(data, viewer, known, today)));
      refuseImpossible(goal, today);
      return goal;
    };

    app.get('/api/running/plan/', ({ query, viewer }) => planRecord(data, viewer, dayAsked(query)));

    app.post('/api/running/plan/setup/', ({ body, viewer }) => {
      saveGoal(data, viewer.id, answered(viewer, body));
      return planRecord(data, viewer, dayIn(body));
    });

    app.post('/api/running/plan/preview/', ({ body, viewer }) => ({
      variants: variants(planOf(data, viewer, answered(viewer, body), dayIn(body)).runner),
    }));

    app.post('/api/running/plan/check-in/', ({ body, viewer }) => {
      const today = dayIn(body);
      // Only the day of the check-in is written, directly to the row and not through saveGoal.
      data.table(goals).update(activeGoal(viewer).id, { lastCheckIn: today });
      return planRecord(data, viewer, today);
    });

    app.post('/api/running/plan/disable/', ({ body, viewer }) => {
      // saveGoal takes a plain Goal, so the three fields that GoalRow adds to it are taken off
      // first.
      const { id, personId, former, ...goal } = activeGoal(viewer);
      saveGoal(data, viewer.id, { ...goal, enabled: false });
      return planRecord(data, viewer, dayIn(body));
    });

    app.post('/api/running/plan/undo/', ({ body, viewer }) => {
      // This asks goalOf and not activeGoal, so that a disabled goal isn't turned away here.
      const goal = goalOf(data, viewer.id);
      if (!goal?.former) throw new Refusal(409, 'Nothing to undo.');
      undoChange(data, goal);
      return planRecord(data, viewer, dayIn(body));
    });

    app.post('/api/running/plan/pace-insight/', ({ body, viewer }) => {
      const today = dayIn(body);
      const { accept } = readAccepted(body);
      const goal = activeGoal(viewer);
      const { paceInsight } = currentWeek(planOf(data, viewer, goal, today));
      // A second tap finds none, and changes nothing more.
      if (paceInsight) {
        // Accepted suggestions add up: with 5 stored and -3 suggested, accepting gives 2 and
        // declining leaves 5. The day of the answer is written in both cases, so a declined
        // insight counts as answered too.
        const paceAdjustSPerKm = goal.paceAdjustSPerKm + (accept ? paceInsight.suggestedAdjustSPerKm : 0);
        data.table(goals).update(goal.id, { paceAdjustSPerKm, paceInsightAnsweredOn: today });
      }
      return planRecord(data, viewer, today);
    });

    app.post('/api/running/plan/not-100/', ({ body, viewer }) => {
      const today = dayIn(body);
      const { day: chosen } = readDay(body);
      const goal = activeGoal(viewer);
      const session = currentWeek(planOf(data, viewer, goal, today)).schedule.find((one) => one.day === chosen);
      if (!session) throw new Refusal(404, "This session isn't on the current week's plan.");
      // A session that is easy only because it was swapped gets past this, since asking again is
      // how the runner swaps it back.
      if (session.runType === 'easy' && !session.swapped) throw new Refusal(409, 'This run is an easy one already.');
      // Days are dropped once they are 60 days old, which keeps the list from growing for ever.
      // The chosen day is dropped as well, so that it can't be in the list twice.
      const others = goal.swappedDays.filter((one) => one !== chosen && one > addDays(today, -60));
      // Works as a switch: a swapped day is left out and any other is added.
      data.table(goals).update(goal.id, { swappedDays: session.swapped ? others : [...others, chosen] });
      return planRecord(data, viewer, today);
    });

    app.get('/api/running/plan/outlook/', ({ query, viewer }) => {
      const goal = goalOf(data, viewer.id);
      // Without an active plan this answers with an empty list, where other routes refuse with
      // 404.
      return { weeks: goal?.enabled ? outlook(planOf(data, viewer, goal, dayAsked(query))) : [] };
    });

    app.post('/api/running/plan/strength-workout/', ({ body, viewer }, reply) => {
      const { day: chosen } = readDay(body);
      const { strengthDays } = currentWeek(planOf(data, viewer, activeGoal(viewer), dayIn(body)));
      // Strength days have a list of their own; the `schedule` that the swap route searches isn't
      // used here.
      const session = strengthDays.find((one) => one.day === chosen);
      if (!session) throw new Refusal(404, "This strength day isn't on the current week's plan.");
      reply.code(201);
      return { workoutId: addStrengthWorkout(data, viewer, session) };
    });
  },
};
