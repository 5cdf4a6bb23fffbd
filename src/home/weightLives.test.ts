/** @jest-environment node */
import { addDaysIso, localToday } from '@/core/localDate';
import { longDate, shortDay } from '@/core/format';
import { goalLine, outlookOf } from '@/nutrition/coach/texts';
import { useNutritionStore } from '@/nutrition/store';
import { useService } from '@/testing/useService';

import { nutritionGoals } from '../../service/areas/nutrition/goals';
import { keepWeighIns, weighIns, weighInsOf } from '../../service/areas/nutrition/records';
import { itIs } from '../../service/testService';
import { wayToGoal } from './panels/weightTexts';
import { useHomeStore } from './store';

const { service } = useService('coach');
const PERSON = 3;
/**
 * A negative number reaches into the future, which ahead relies on.
 */
const dayBefore = (days: number) => addDaysIso(localToday(), -days);

/**
 * What somebody asks of the coach on one day. The rate is in kg per week and negative for losing;
 * the target may be null for somebody who only wants to hold their weight.
 */
interface Plan {
  daysAgo: number;
  goal: 'lose' | 'maintain' | 'gain';
  to: number | null;
  rate: number;
}
interface Life {
  /** What the coach was told, the latest last. */
  plans: Plan[];
  /** What the scale showed so many days ago; null on a day without a look at it. */
  weighs(daysAgo: number): number | null;
}

/** They weigh themselves every second day, and tell the coach on the day what they want. */
async function live({ plans, weighs }: Life) {
  const { data } = service();
  // The person's weigh-ins and goals are removed first, so that a life does not inherit those of
  // the case before it.
  for (const { id } of weighInsOf(data, PERSON)) data.table(weighIns).remove(id);
  for (const { id } of data.table(nutritionGoals).having('personId', PERSON)) data.table(nutritionGoals).remove(id);
  // Runs from the older day down to the later one, leaving the later one out, and keeps the even
  // ages: from 220 to 55 gives 220, 218 and so on to 56.
  const weighUntil = (from: number, to: number) => {
    const days = Array.from({ length: from - to }, (_, index) => from - index).filter((age) => age % 2 === 0);
    const given = days.flatMap((age) => {
      const weightKg = weighs(age);
      // A day without a look at the scale leaves no entry at all, which is how the gaps of months
      // come about.
      return weightKg === null ? [] : { date: dayBefore(age), weightKg, isTyped: true };
    });
    keepWeighIns(data, PERSON, given);
  };
  const today = localToday();
  let from = 220;
  // The plans have to stand oldest first, because each stretch of weigh-ins starts where the last
  // one ended. For a plan 56 days ago the scale is read up to and including that day, and the next
  // stretch starts at 55.
  for (const { daysAgo, goal, rate, to } of plans) {
    weighUntil(from, daysAgo - 1);
    from = daysAgo - 1;
    // The clock is set to the day of the plan while the coach is asked, so that the goal is dated
    // then and not today.
    itIs(addDaysIso(today, -daysAgo));
    const ask = await service().askAs('coach');
    const answer = await ask('POST /api/nutrition/coaching/setup/', {
      goal_type: goal,
      target_weight_kg: to,
      rate_kg_per_week: rate,
      check_in_interval_days: 7,
      diet_style: 'balanced',
      protein_level: 'moderate',
    });
    // Back to the real day before the next stretch, and before anything is read.
    jest.useRealTimers();
    expect(answer.status).toBe(200);
  }
  // The end of -1 takes in age 0, so today's weigh-in belongs to the life.
  weighUntil(from, -1);
}

/**
 * A straight line that ends at the given weight today, rounded to 10 g. With -0.5 kg a week and 78
 * kg now, the weight 56 days ago was 78 + 0.5 × 8 = 82 kg, which is the start that Home names in
 * that case.
 */
const steadily = (kgPerWeek: number, now: number) => (daysAgo: number) =>
  Math.round(100 * (now - (kgPerWeek * daysAgo) / 7)) / 100;
const ahead = (days: number) => dayBefore(-days);
const arriving = (days: number) => `arriving ~${longDate(ahead(days))}`;
/**
 * The days in the cases follow from the trend and not from the plan: 3 kg to go take 21 days at 1
 * kg a week, 42 at 0.5 and 105 at 0.2.
 */
const reaching = (kg: number, days: number) =>
  `On this trend you reach ${kg} kg around ${shortDay(ahead(days), undefined, 'long')}`;
/**
 * The planned pace is the same in each of these plans, so the cases differ by what the scale
 * shows.
 */
const lose = (daysAgo: number, to: number): Plan => ({ daysAgo, goal: 'lose', to, rate: -0.5 });

/**
 * The coach names the pace that was planned. The line is therefore the same for somebody who loses
 * 1 kg a week and for somebody who gains.
 */
const LOSING = '↓ Losing · 0.5 kg/week';
/**
 * Expected for losing too slowly, for moving the wrong way, and for gaining when the weight was to
 * be held.
 */
const OFF_PACE = 'Trend is off pace — keep logging and weighing in; the next check-in will adjust your targets.';

// What people read in the coach, in its review of the week and on Home.
test.each<[string, Life, coach: string, review: string, home: string]>([
  [
    'has arrived, and stays',
    { plans: [lose(56, 75)], weighs: (age) => steadily(-0.5, 75)(Math.max(0, age - 14)) },
    '✓ Goal reached · 75 kg',
    'You have reached 75 kg. From here on, check-ins set your calories to stay there.',
    '78 → 75 kg  ·  goal reached',
  ],
  [
    'has arrived, and goes on losing',
    { plans: [lose(70, 75)], weighs: steadily(-0.5, 73) },
    '✓ Goal reached · 75 kg',
    'You have reached 75 kg, but your weight is still falling. Eat all of your daily calories: they are there to hold it.',
    '78 → 75 kg  ·  goal reached',
  ],
  [
    'loses faster than planned',
    { plans: [lose(56, 75)], weighs: steadily(-1, 78) },
    LOSING,
    `${reaching(75, 21)}. You are losing 1 kg a week, faster than the 0.5 kg you planned. That costs muscle, too: eat all of your daily calories.`,
    `86 → 75 kg  ·  ${arriving(21)}  ·  faster than planned`,
  ],
  [
    'keeps the pace',
    { plans: [lose(56, 75)], weighs: steadily(-0.5, 78) },
    LOSING,
    reaching(75, 42),
    `82 → 75 kg  ·  ${arriving(42)}  ·  on pace`,
  ],
  [
    'loses slower',
    { plans: [lose(56, 75)], weighs: steadily(-0.2, 78) },
    LOSING,
    `${reaching(75, 105)}. ${OFF_PACE}`,
    `79.6 → 75 kg  ·  ${arriving(105)}  ·  behind pace`,
  ],
  [
    'gains where they wanted to lose',
    { plans: [lose(56, 75)], weighs: steadily(0.2, 78) },
    LOSING,
    OFF_PACE,
    '76.4 → 75 kg  ·  behind pace',
  ],
  [
    'has not looked at the scale for months',
    { plans: [lose(180, 75)], weighs: (age) => (age < 120 ? null : steadily(-0.5, 70)(age)) },
    LOSING,
    '',
    '82.9 → 75 kg',
  ],
  [
    'is back after months',
    { plans: [lose(180, 75)], weighs: (age) => (age === 0 ? 81 : age < 120 ? null : steadily(-0.5, 70)(age)) },
    LOSING,
    '',
    '82.9 → 75 kg',
  ],
  [
    'gains as planned',
    { plans: [{ daysAgo: 56, goal: 'gain', to: 80, rate: 0.25 }], weighs: steadily(0.25, 78) },
    '↑ Gaining · 0.25 kg/week',
    reaching(80, 56),
    `76 → 80 kg  ·  ${arriving(56)}  ·  on pace`,
  ],
  [
    'gains faster than planned',
    { plans: [{ daysAgo: 56, goal: 'gain', to: 80, rate: 0.25 }], weighs: steadily(0.6, 77) },
    '↑ Gaining · 0.25 kg/week',
    `${reaching(80, 35)}. You are gaining 0.6 kg a week, faster than the 0.25 kg you planned. More of it is fat: stay within your daily calories.`,
    `72.2 → 80 kg  ·  ${arriving(35)}  ·  faster than planned`,
  ],
  [
    'has chosen another target at the same pace',
    { plans: [lose(100, 75), lose(7, 72)], weighs: steadily(-0.5, 75) },
    LOSING,
    reaching(72, 42),
    `75.6 → 72 kg  ·  ${arriving(42)}  ·  on pace`,
  ],
  [
    'has lost, and wants to gain since last week',
    {
      plans: [lose(100, 75), { daysAgo: 7, goal: 'gain', to: 80, rate: 0.25 }],
      weighs: steadily(-0.5, 75),
    },
    '↑ Gaining · 0.25 kg/week',
    '',
    '75.6 → 80 kg',
  ],
  [
    'wants to stay where they are, and does',
    {
      plans: [lose(100, 75), { daysAgo: 40, goal: 'maintain', to: 75, rate: 0 }],
      // Falls by 1 kg in 14 days until the plan changes 40 days ago, and then stays at 75 kg. The
      // earlier loss must not count against the new plan, so neither the review nor Home has
      // anything to say.
      weighs: (age) => 75 + Math.max(0, age - 40) / 14,
    },
    '— Maintaining',
    '',
    '',
  ],
  [
    'wants to stay where they are, and gains',
    { plans: [{ daysAgo: 56, goal: 'maintain', to: null, rate: 0 }], weighs: steadily(0.4, 75) },
    '— Maintaining',
    OFF_PACE,
    '',
  ],
])('somebody who %s', async (_, life, ...sentences) => {
  // The whole life has to be in the service before the stores ask, because the three answers are
  // worked out from it.
  await live(life);
  const { fetchCoaching, fetchReview } = useNutritionStore.getState();
  await Promise.all([fetchCoaching(), fetchReview(), useHomeStore.getState().loadSummary()]);
  const { coaching, review } = useNutritionStore.getState();
  // The review judges the trend, and the goal's calories come from the coach, so both answers must
  // be in by now.
  const { arrival, advice } = outlookOf(review!, coaching!.goal.calories);
  // The order is that of the table: coach, review, Home. In the review, an arrival or advice that
  // is missing is left out before joining, so with both missing the sentence is empty and no stray
  // full stop remains.
  expect([
    goalLine(coaching!),
    [arrival && `${arrival.text} ${arrival.day}`, advice].filter(Boolean).join('. '),
    wayToGoal(useHomeStore.getState().summary!.weight!)?.text ?? '',
  ]).toEqual(sentences);
});
