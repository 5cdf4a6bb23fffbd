/*
 * Serves the calorie coach over HTTP: its state, its review, its setup, the check-in and the
 * switch that turns it off. Setup reads the body, gives the pace its sign, lets two guards refuse
 * it, and only then hands the whole goal to `adjustTargets`. Guards and beginnings compare the
 * wish with the goal that is still saved, so they have to run before anything is written. A
 * refusal thrown on the way leaves the old goal as it was.
 */
import { WEIGHT_GOALS } from '../../../src/core/contract/goals';
import type { Area } from '../../area';
import { dayOf, now } from '../../clock';
import type { Data } from '../../data';
import { inCamelCase, nullable, number, oneOf, optional, record, type Reader } from '../../input';
import { Refusal } from '../../refusal';
import type { Person } from '../people/records';
import { adjustTargets, coachingOf, reviewOf } from './coach';
import { dietStyle, proteinLevel } from './goalRoutes';
import { bodyByScale, goalOf, saveGoal, type Goal, type Programme } from './goals';
import { isLight, lightestKg } from './targets';

/**
 * Text such as "70" is refused like a number out of range, and so is NaN, which fails both
 * comparisons.
 */
const targetWeightKg: Reader<number> = (value) => {
  const isWeight = typeof value === 'number' && value >= 20 && value <= 400;
  if (!isWeight) throw new Refusal(400, 'Choose a target weight between 20 and 400 kg.');
  return value;
};
const readSetup = record({
  goalType: oneOf(...WEIGHT_GOALS),
  targetWeightKg: optional(nullable(targetWeightKg, null), null),
  rateKgPerWeek: number({ min: -2, max: 2 }),
  checkInIntervalDays: number({ min: 1, max: 60, whole: true }),
  dietStyle,
  proteinLevel,
});
/**
 * Null stays null, as `&&` stops there. 82.46 becomes 824.6, then 825, then 82.5.
 */
const toTenth = (kg: number | null) => kg && Math.round(10 * kg) / 10;
/**
 * The sign of a change in weight. It turns the pace the right way and tells whether a target lies
 * on the right side; the 0 makes both checks neutral for who maintains.
 */
const DIRECTION = { lose: -1, maintain: 0, gain: 1 };

/** Nobody loses weight towards more. Who has reached the target that they chose may be past it. */
function refuseWrongWay(data: Data, person: Person, wanted: Pick<Goal & Programme, 'goalType' | 'targetWeightKg'>) {
  const before = goalOf(data, person.id);
  const { weightKg } = bodyByScale(data, person);
  const { goalType, targetWeightKg: target } = wanted;
  if (target === null || weightKg === null) return;
  // Who loses towards 70 kg and now weighs 69 may still save another pace, because an unchanged
  // target isn't judged again.
  if (target === before.targetWeightKg && goalType === before.goalType) return;
  // Losing from 80 kg to 75 gives -5 * -1 = 5 and passes; to 85 it gives -5 and is refused. The
  // present weight itself gives 0 and passes, as does any target when maintaining.
  if ((target - weightKg) * DIRECTION[goalType || 'maintain'] >= 0) return;
  const side = goalType === 'lose' ? 'below' : 'above';
  throw new Refusal(400, `To ${goalType} weight, choose a target ${side} what you weigh now.`);
}

/** Losing weight isn't healthy for everybody. */
function refuseHarm(
  data: Data,
  person: Person,
  { goalType, targetWeightKg }: Pick<Goal & Programme, 'goalType' | 'targetWeightKg'>,
) {
  // Without a height there is no lightest weight to compare with, so nothing is refused here.
  if (goalType !== 'lose' || !person.heightCm) return;
  const lightest = lightestKg(person.heightCm);
  const healthy = `For your height, a healthy weight begins at ${lightest} kg.`;
  // The present weight is judged before the target, so that somebody light is refused even when
  // they name no target.
  if (isLight(bodyByScale(data, person))) {
    throw new Refusal(400, `${healthy} Your coach gladly helps you to hold yours, or to gain some.`);
  }
  if (targetWeightKg !== null && targetWeightKg < lightest) {
    throw new Refusal(400, `${healthy} Choose a target from there on.`);
  }
}

/** Another target is a way that begins here. Nobody is measured by the weeks before they chose their pace. */
function beginningsOf(
  data: Data,
  person: Person,
  wanted: Pick<Goal & Programme, 'goalType' | 'rateKgPerWeek' | 'targetWeightKg'>,
) {
  const before = goalOf(data, person.id);
  const hasOtherGoal = wanted.goalType !== before.goalType;
  // Switching the coach on again counts as another pace, even with the same numbers: the weeks
  // without it don't count.
  const hasOtherPace = !before.coachingEnabled || hasOtherGoal || wanted.rateKgPerWeek !== before.rateKgPerWeek;
  // A condition that is false spreads nothing, so the key is absent, rather than there with an
  // empty value.
  return {
    ...((hasOtherGoal || wanted.targetWeightKg !== before.targetWeightKg) && {
      startWeightKg: toTenth(bodyByScale(data, person).weightKg),
    }),
    ...(hasOtherPace && { pacedSince: dayOf(now()) }),
  };
}

/** The calorie coach, which only calculates. */
export const area: Area = {
  routes(app, { data }) {
    app.get('/api/nutrition/coaching/', ({ viewer }) => coachingOf(data, viewer));
    app.get('/api/nutrition/coaching/review/', ({ viewer }) => reviewOf(data, viewer));

    app.post('/api/nutrition/coaching/setup/', ({ body, viewer }) => {
      const asked = readSetup(inCamelCase(body));
      // The client may send either sign: 0.5 and -0.5 both become -0.5 for losing and 0.5 for
      // gaining, and 0 for maintaining.
      const rateKgPerWeek = DIRECTION[asked.goalType] * Math.abs(asked.rateKgPerWeek);
      const wanted = { ...asked, rateKgPerWeek };
      refuseHarm(data, viewer, wanted);
      refuseWrongWay(data, viewer, wanted);
      const { coachingEnabled, lastCheckIn } = goalOf(data, viewer.id);
      return adjustTargets(data, viewer, {
        ...wanted,
        ...beginningsOf(data, viewer, wanted),
        coachingEnabled: true,
        // The first targets are as good as a check-in.
        lastCheckIn: coachingEnabled ? lastCheckIn : dayOf(now()),
      });
    });

    app.post('/api/nutrition/coaching/check-in/', ({ viewer }) => {
      const { coachingEnabled, lastCheckIn } = goalOf(data, viewer.id);
      if (!coachingEnabled) throw new Refusal(409, 'The coach is off.');
      const today = dayOf(now());
      // A second check-in on the same day only reads, so the targets can't move twice in a day.
      return lastCheckIn === today ? coachingOf(data, viewer) : adjustTargets(data, viewer, { lastCheckIn: today });
    });

    app.post('/api/nutrition/coaching/disable/', ({ viewer }) => {
      // A later setup finds the coach off, and therefore sets `pacedSince` and `lastCheckIn` to
      // its own day.
      saveGoal(data, viewer.id, { coachingEnabled: false });
      return coachingOf(data, viewer);
    });
  },
};
