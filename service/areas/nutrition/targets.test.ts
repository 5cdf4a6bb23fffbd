/** @jest-environment node */
import { burnByFormula, caloriesFor, splitCalories, type DietStyle, type ProteinLevel } from './targets';
import { dayTarget, weekTargets, type DayMode, type WeekdayPlan } from './week';

const TODAY = '2027-03-10';
/**
 * At rest he burns 800 + 1125 - 150 + 5 = 1780 kcal, and 1.55 times that is 2759. Today is his
 * 30th birthday, so a birth date one day later makes him 29.
 */
const MAN = {
  gender: 'male',
  weightKg: 80,
  heightCm: 180,
  dateOfBirth: '1997-03-10',
  activityLevel: 'moderate',
} as const;

test.each([
  [{}, 2759],
  // A day before the birthday.
  [{ dateOfBirth: '1997-03-11' }, 2767],
  [{ gender: 'female', activityLevel: 'sedentary' }, 1937],
  [{ weightKg: null }, null],
  [{ heightCm: null }, null],
] as const)('a man of 30 with %j burns %s', (other, burn) => {
  expect(burnByFormula({ ...MAN, ...other }, TODAY)).toBe(burn);
});

// Losing fat takes off 400 and building muscle adds 300; a race changes nothing. 1450 less 400
// would be 1050, which is raised to 1200.
test.each([
  ['lose_fat', 2759, 2359],
  ['build_muscle', 2759, 3059],
  ['run_race', 2759, 2759],
  ['lose_fat', 1450, 1200],
] as const)('to %s, who burns %i eats %i', (goal, burn, calories) => expect(caloriesFor(burn, goal)).toBe(calories));

// In the first row, 80 kg times 1.8 is 144 g of protein or 576 kcal, and the other 1424 are
// halved: 178 g of carbs, 79 g of fat. At 160 kg, 416 g would be wanted, but protein stops at 45
// percent of the calories, 225 g.
test.each<[DietStyle, ProteinLevel, number | null, protein: number, carbs: number, fat: number]>([
  ['balanced', 'moderate', 80, 144, 178, 79],
  ['balanced', 'low', 80, 112, 194, 86],
  ['high_protein', 'low', 80, 208, 146, 65],
  ['low_fat', 'moderate', 80, 144, 256, 44],
  ['low_carb', 'moderate', 80, 144, 125, 103],
  ['keto', 'moderate', 80, 144, 30, 145],
  // There must be room for something else.
  ['keto', 'extra_high', 160, 225, 30, 109],
  ['balanced', 'moderate', null, 108, 196, 87],
])('2000 kcal, %s with %s protein at %s kg', (dietStyle, proteinLevel, weightKg, proteinG, carbsG, fatG) => {
  expect(splitCalories(2000, { dietStyle, proteinLevel }, weightKg)).toEqual({
    calories: 2000,
    proteinG,
    carbsG,
    fatG,
  });
});

const GOAL = {
  calories: 2200,
  proteinG: 150,
  carbsG: 220,
  fatG: 80,
  dietStyle: 'balanced' as const,
  weekdayPlan: {} as WeekdayPlan,
  fastDayCalories: 550,
  trainingDayBoost: 0,
};
/**
 * The place in the list is the weekday, from 0 for Monday. Days past its end get no entry.
 */
const modes = (...list: DayMode[]): WeekdayPlan => Object.fromEntries(list.map((mode, weekday) => [weekday, { mode }]));

// The week has 15400 kcal. A fast day of 550 and a light one of 1650, three quarters of 2200,
// leave 13200, so 2640 for each of the other five.
test.each<[string, Partial<typeof GOAL>, training: number[], calories: number[]]>([
  ['a fast and a light day', { weekdayPlan: modes('fast', 'light') }, [], [550, 1650, 2640, 2640, 2640, 2640, 2640]],
  [
    'a day with calories of its own',
    { weekdayPlan: { 6: { mode: 'custom', calories: 3000 } } },
    [],
    [2067, 2066, 2067, 2067, 2066, 2067, 3000],
  ],
  ['training', { trainingDayBoost: 300 }, [1, 3], [2080, 2500, 2080, 2500, 2080, 2080, 2080]],
  // The one day of rest keeps three quarters of its own.
  ['training on six days', { trainingDayBoost: 350 }, [0, 1, 2, 3, 4, 5], [2292, 2291, 2292, 2292, 2291, 2292, 1650]],
  ['training every day', { trainingDayBoost: 350 }, [0, 1, 2, 3, 4, 5, 6], Array<number>(7).fill(2200)],
  [
    'training on a fast day, which stays one',
    { trainingDayBoost: 100, weekdayPlan: modes('fast') },
    [0, 1],
    [550, 2575, 2455, 2455, 2455, 2455, 2455],
  ],
])("the week's sum stays with %s", (_, changes, training, expected) => {
  // Training adds to an even share, and the other days pay for it: beside a fast day, six days
  // share 14850, or 2475 each. The training day gets 100 more and the other five give 20 each.
  const calories = weekTargets({ ...GOAL, ...changes }, new Set(training)).map((day) => day.calories);
  expect(calories).toEqual(expected);
  // Rounded one by one, six shares of 12400 would be 2067 each and 2 kcal too many, hence the 2066
  // among them.
  expect(calories.reduce((sum, one) => sum + one)).toBe(7 * GOAL.calories);
});

test('six fast days leave the seventh no more than people eat', () => {
  const week = weekTargets({ ...GOAL, weekdayPlan: modes(...Array<DayMode>(6).fill('fast')) }, new Set());
  // 12100 kcal would be left for the seventh day. It gets five thirds of 2200 instead, so this
  // week's sum is not kept.
  expect(week.map(({ calories }) => calories)).toEqual([...Array<number>(6).fill(550), 3667]);
});

test('a week of light days alone is a light week', () => {
  const week = weekTargets({ ...GOAL, weekdayPlan: modes(...Array<DayMode>(7).fill('light')) }, new Set());
  expect(week.map(({ calories }) => calories)).toEqual(Array(7).fill(1650));
});

test('a day of its own divides its calories anew', () => {
  const wednesday = (changes: Partial<typeof GOAL>, training: number[] = []) =>
    dayTarget({ ...GOAL, ...changes }, TODAY, new Set(training));
  expect(wednesday({})).toBeNull();
  expect(wednesday({ calories: 0, trainingDayBoost: 200 }, [2])).toBeNull();
  // Half of the 550 kcal is protein, 68.75 g. The other 275 divide as the goal's carbs and fat do,
  // 880 to 720 kcal.
  expect(wednesday({ weekdayPlan: { 2: { mode: 'fast' } } })).toEqual({
    calories: 550,
    proteinG: 69,
    carbsG: 38,
    fatG: 14,
    mode: 'fast',
    label: 'Fast day',
  });
  // The 200 kcal more are all carbs: 50 g on top of 220.
  expect(wednesday({ trainingDayBoost: 200 }, [2])).toEqual({
    calories: 2400,
    proteinG: 150,
    carbsG: 270,
    fatG: 80,
    mode: 'training',
    label: 'Training day',
  });
});
