/*
 * Fills the demo with two eaters: Ana, who follows her targets with gaps, and Ben, who gains with
 * the coach. For each the goal is saved and the past days are written by rule, while today's meals
 * are put in by hand. All dates count back from one `today`, so the story stays equally fresh
 * whenever it is seeded. Both people have to be there already, since their records are looked up
 * by name.
 */
import { addDays, dayOf, now } from '../../../clock';
import type { Data } from '../../../data';
import { randomFrom } from '../../../random';
import { demoWatches } from '../../demoHealth/records';
import { personNamed } from '../../people/records';
import { saveGoal } from '../goals';
import { keepWeighIns } from '../records';
import { addSlot } from '../slotRoutes';
import { splitCalories } from '../targets';
import { trainingDaysOf } from '../trainingDays';
import { setGlasses } from '../water';
import { weekTargets } from '../week';
import { CHICKEN, OATS, PANCAKES } from './dishes';
import { eat, keepDiary } from './diary';
import { fillVault } from './vault';

/**
 * The first day counts: seven days from the 1st end on the 7th.
 */
const daysFrom = (first: string, count: number) => Array.from({ length: count }, (_, index) => addDays(first, index));

function drink(data: Data, personId: number, first: string, last: string): void {
  const random = randomFrom(personId);
  // Stops before the last day, which isn't over yet and gets its 5 glasses below. The others get 4
  // to 8.
  for (let date = first; date < last; date = addDays(date, 1)) {
    setGlasses(data, personId, date, 4 + Math.floor(5 * random()));
  }
  setGlasses(data, personId, last, 5);
}

/** She has written down four months, except for a week in the mountains and a day here and there. */
function seedAna(data: Data, today: string): void {
  const ana = personNamed(data, 'ana');
  const personId = ana.id;
  const goal = saveGoal(data, personId, {
    calories: 2160,
    proteinG: 150,
    carbsG: 221,
    fatG: 75,
    proteinLevel: 'high',
    trainingDayBoost: 150,
    fiberGoalG: 30,
    sodiumCapMg: 2300,
  });
  // The diary files meals under the slot's key, so the slot has to exist before the diary is kept.
  const { key: runSection } = addSlot(data, personId, { name: 'Before the run', icon: 'run' });
  // She eats what her targets say for each weekday, with the extra for training days in it.
  const calories = weekTargets(goal, trainingDaysOf(data, ana, today)).map((day) => day.calories);
  const first = addDays(today, -122);
  // The day that her streak has lost, too.
  const lost = data.table(demoWatches).find((watch) => watch.personId === personId)?.lastMissedOn ?? '';
  const away = daysFrom(addDays(today, -63), 7);
  // Ends yesterday, because today's meals follow by hand. When no day was lost, the empty text
  // matches no date and skips nothing.
  keepDiary(data, { personId, calories, forgets: 0.06, runSection }, first, addDays(today, -1), [lost, ...away]);
  // Comes on top of whatever the diary already has for that day.
  eat(data, personId, { date: addDays(today, -4), mealType: 'brunch', time: '10:30', dish: PANCAKES }, 0.6);
  eat(data, personId, { date: today, mealType: 'breakfast', time: '07:20', dish: OATS });
  eat(data, personId, { date: today, mealType: 'lunch', time: '12:45', dish: CHICKEN });
  drink(data, personId, addDays(today, -30), today);
  fillVault(data, personId);
}

const BEN_DAYS = 42;

/** He wants to gain, slowly, and hasn't spoken to the calorie coach for eight days. */
function seedBen(data: Data, today: string): void {
  const ben = personNamed(data, 'ben');
  const personId = ben.id;
  const first = addDays(today, -BEN_DAYS);
  // One row of draws serves both steps below: first the noise for every day, then which days are
  // kept, about 70 of 100. The trend of 0.036 kg a day is about 0.25 kg a week, like the pace he
  // chose, and the noise stays within 0.4 kg.
  const random = randomFrom(personId);
  // His scale speaks to the watch that he has had for a few days; before, he typed.
  const weights = daysFrom(first, BEN_DAYS - 5)
    .map((date, day) => ({ date, weightKg: Math.round(10 * (82.4 + 0.036 * day + 0.8 * (random() - 0.5))) / 10 }))
    .filter(() => random() < 0.7);
  keepWeighIns(
    data,
    personId,
    weights.map((one) => ({ ...one, isTyped: true })),
  );
  saveGoal(data, personId, {
    ...splitCalories(2750, { dietStyle: 'balanced', proteinLevel: 'moderate' }, ben.weightKg),
    targetWeightKg: 86,
    coachingEnabled: true,
    goalType: 'gain',
    rateKgPerWeek: 0.25,
    startWeightKg: 82.4,
    lastCheckIn: addDays(today, -8),
  });
  // He eats around 2880 while his target is 2750, which gives the check-in something to work with.
  keepDiary(data, { personId, calories: Array<number>(7).fill(2880), forgets: 0.12 }, first, addDays(today, -1));
  eat(data, personId, { date: today, mealType: 'breakfast', time: '08:10', dish: OATS }, 1.3);
}

export function seedNutrition(data: Data, today = dayOf(now())): void {
  seedAna(data, today);
  seedBen(data, today);
}
