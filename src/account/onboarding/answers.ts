import { DEFAULT_TABS, type NavTabKey } from '@/core/navPrefs/layout';
import type { DietStyle } from '@/nutrition/goalRecords';
import { numberProblem, readNumber } from '@/shell/form/typedNumber';

import { ageToDob, readAge } from '../age';
import { BODY_FAT } from '../bodyFat';
import { height, heightForProfile, type UnitSystem, weight, weightForProfile } from '../bodyUnits';

/** What somebody has told so far. Texts are as they were typed; empty means not answered. */
export interface Answers {
  /** In the order in which they were chosen. */
  sports: readonly string[];
  goal: string;
  firstName: string;
  lastName: string;
  gender: string;
  units: UnitSystem;
  weight: string;
  height: string;
  age: string;
  bodyFat: string;
  activity: string;
  tracksNutrition: boolean | null;
  dietStyle: DietStyle | '';
  adaptsTraining: boolean | null;
  country: string;
}

export const NO_ANSWERS: Answers = {
  sports: [],
  goal: '',
  firstName: '',
  lastName: '',
  gender: '',
  units: 'metric',
  weight: '',
  height: '',
  age: '',
  bodyFat: '',
  activity: '',
  tracksNutrition: null,
  dietStyle: '',
  adaptsTraining: null,
  country: '',
};

export const isRunner = ({ sports }: Answers): boolean => sports.includes('running');

/** Only a no hides the food diary. */
export const showsNutrition = ({ tracksNutrition }: Answers): boolean => tracksNutrition !== false;

/** What is wrong with the answers; empty when nothing is. */
export const problemOf = ({ age, bodyFat, units, ...answers }: Answers): string =>
  readAge(age).problem ||
  numberProblem([
    ['Weight', answers.weight, weight.kinds[units]],
    ['Height', answers.height, height.kinds[units]],
    ['Body fat', bodyFat, BODY_FAT],
  ]);

/** Which sections the tab bar offers to somebody like that. */
export function tabsFor(answers: Answers): readonly NavTabKey[] {
  const { sports, tracksNutrition } = answers;
  if (sports.length === 0 && tracksNutrition === null) return DEFAULT_TABS;
  const lifts = sports.includes('weightlifting') || sports.includes('mixed');
  if (isRunner(answers) && !lifts) return ['feed', 'running', 'progress'];
  return ['feed', 'workouts', showsNutrition(answers) ? 'nutrition' : 'progress'];
}

/** The profile's changes. What is undefined isn't sent, and stays as it is. */
export function profileChanges(answers: Answers): Record<string, unknown> {
  const { units } = answers;
  const { value: age } = readAge(answers.age);
  return {
    firstName: answers.firstName.trim(),
    lastName: answers.lastName.trim(),
    gender: answers.gender,
    weightKg: weightForProfile(weight.read(answers.weight, units)),
    heightCm: heightForProfile(height.read(answers.height, units)),
    bodyFatPercent: readNumber(answers.bodyFat, BODY_FAT).value ?? undefined,
    dateOfBirth: age === null ? undefined : ageToDob(age),
    country: answers.country.trim(),
    unitSystem: units,
    activityLevel: answers.activity || undefined,
    fitnessGoal: answers.goal || undefined,
    primarySport: answers.sports.join(',') || undefined,
    nutritionTracking: answers.tracksNutrition ?? undefined,
    readinessModulation: answers.adaptsTraining ?? undefined,
    navigationTabs: tabsFor(answers),
    completeOnboarding: true,
  };
}
