/*
 * Lays what somebody has typed over the stored profile and works out an update with only what
 * differs. formOf turns both into the texts that the fields show, in the units now chosen;
 * problemOf checks those texts, and buildPayload compares them with the profile. Weight and height
 * go their own way there: they are read from the edits, in the units of their typing, since a
 * converted text is already rounded. problemOf has to pass before a payload is sent.
 */
import type { ViewerProfile } from '@/core/profile/records';
import { numberProblem, readNumber } from '@/shell/form/typedNumber';

import { ageToDob, dobToAge, readAge } from '../age';
import { BODY_FAT } from '../bodyFat';
import { height, heightForProfile, unitSystemOf, weight, weightForProfile, type UnitSystem } from '../bodyUnits';

/** Everything as the fields show it. */
export interface ProfileForm {
  firstName: string;
  lastName: string;
  gender: string;
  age: string;
  country: string;
  unitSystem: UnitSystem;
  weight: string;
  height: string;
  bodyFat: string;
  sports: readonly string[];
  fitnessGoal: string;
  experienceLevel: string;
  /** One of the texts "1" to "7", or empty. */
  trainingDays: string;
  activityLevel: string;
}

/** Remembers the units in which it was typed: they may change afterwards. */
interface TypedMeasure {
  text: string;
  units: UnitSystem;
}

/** What somebody has changed. It lies over the profile, which may arrive late and then fills only the rest. */
export type ProfileEdits = Partial<Omit<ProfileForm, 'weight' | 'height'>> & {
  weight?: TypedMeasure;
  height?: TypedMeasure;
};

const textOf = (value: number | null): string => (value === null ? '' : String(value));
/**
 * An empty text splits into one empty piece, which the filter drops: no sport gives [].
 */
const sportsOf = (primarySport: string): string[] => primarySport.split(',').filter(Boolean);
/**
 * Kept as a text such as "80.04". Empty, unreadable and zero all count as no weight.
 */
const kilogramsOf = ({ weightKg }: ViewerProfile): number | null => Number(weightKg) || null;

const shownWeight = (profile: ViewerProfile, units: UnitSystem): string => {
  const kg = kilogramsOf(profile);
  return kg === null ? '' : weight.show(kg, units);
};
const shownHeight = ({ heightCm }: ViewerProfile, units: UnitSystem): string => {
  if (heightCm === null) return '';
  return units === 'metric' ? String(heightCm) : height.show(heightCm, units);
};

/**
 * Later entries win: the edits cover the profile's values, and the last three are set after both,
 * because typed measures still have to be converted to the units in use.
 */
export function formOf(profile: ViewerProfile, { weight: typedWeight, height: typedHeight, ...edits }: ProfileEdits) {
  const units = edits.unitSystem ?? unitSystemOf(profile.unitSystem);
  return {
    firstName: profile.firstName,
    lastName: profile.lastName,
    gender: profile.gender,
    age: textOf(dobToAge(profile.dateOfBirth)),
    country: profile.country,
    bodyFat: textOf(profile.bodyFatPercent),
    sports: sportsOf(profile.primarySport),
    fitnessGoal: profile.fitnessGoal,
    experienceLevel: profile.experienceLevel,
    trainingDays: textOf(profile.trainingDaysPerWeek),
    activityLevel: profile.activityLevel,
    ...edits,
    unitSystem: units,
    weight: typedWeight ? weight.convert(typedWeight.text, typedWeight.units, units) : shownWeight(profile, units),
    height: typedHeight ? height.convert(typedHeight.text, typedHeight.units, units) : shownHeight(profile, units),
  } satisfies ProfileForm;
}

/**
 * Null equals only null. The tolerance takes up the tiny errors of fractions in floating point.
 */
const isSameNumber = (a: number | null, b: number | null): boolean =>
  a === null || b === null ? a === b : Math.abs(a - b) <= 1e-9;

/**
 * Sorts a copy, as sort() works in place and would reorder the form's own list.
 */
const sorted = (sports: readonly string[]): string => [...sports].sort().join(',');

/** Why the form can't be saved: sent, a number that can't be read would clear what the profile knows. */
export const problemOf = ({ age, bodyFat, unitSystem, ...form }: ProfileForm): string =>
  readAge(age).problem ||
  numberProblem([
    ['Weight', form.weight, weight.kinds[unitSystem]],
    ['Height', form.height, height.kinds[unitSystem]],
    ['Body fat', bodyFat, BODY_FAT],
  ]);

/** What the profile has to learn, under its own names. Empty while nothing differs. */
export function buildPayload(profile: ViewerProfile, edits: ProfileEdits): Record<string, unknown> {
  const form = formOf(profile, edits);
  const payload: Record<string, unknown> = {};

  // Blanks at the ends are neither a change nor sent: " Ana " over "Ana" adds nothing.
  for (const name of ['firstName', 'lastName', 'country'] as const) {
    if (form[name].trim() !== profile[name]) payload[name] = form[name].trim();
  }
  for (const name of ['gender', 'activityLevel', 'fitnessGoal', 'experienceLevel'] as const) {
    if (form[name] !== profile[name]) payload[name] = form[name];
  }
  if (form.unitSystem !== unitSystemOf(profile.unitSystem)) payload.unitSystem = form.unitSystem;

  // A field shows fewer decimals than the profile keeps. What still reads the same was not changed.
  const { weight: typedWeight, height: typedHeight } = edits;
  // Compared in the units of typing: "80" over 80.04 kg reads the same, and sending it would cut
  // the profile down to 80.00.
  if (typedWeight && typedWeight.text.trim() !== shownWeight(profile, typedWeight.units)) {
    const kg = weightForProfile(weight.read(typedWeight.text, typedWeight.units));
    // weightForProfile gives a text, so "80.04" typed in full is compared as a number and found
    // equal.
    if (!isSameNumber(kg === null ? null : Number(kg), kilogramsOf(profile))) payload.weightKg = kg;
  }
  if (typedHeight && typedHeight.text.trim() !== shownHeight(profile, typedHeight.units)) {
    const cm = heightForProfile(height.read(typedHeight.text, typedHeight.units));
    if (!isSameNumber(cm, profile.heightCm)) payload.heightCm = cm;
  }

  const { value: age } = readAge(form.age);
  // Ages are compared, not dates: an unchanged age must not replace the known birth date with one
  // worked out from years.
  if (age !== dobToAge(profile.dateOfBirth)) payload.dateOfBirth = age === null ? null : ageToDob(age);
  const { value: bodyFat } = readNumber(form.bodyFat, BODY_FAT);
  if (!isSameNumber(bodyFat, profile.bodyFatPercent)) payload.bodyFatPercent = bodyFat;
  // Empty text becomes 0 and then null, so a cleared choice is sent as null.
  const trainingDays = Number(form.trainingDays) || null;
  if (trainingDays !== profile.trainingDaysPerWeek) payload.trainingDaysPerWeek = trainingDays;

  const sports = sorted(form.sports);
  // Both sides are sorted, so the order of tapping is no change.
  if (sports !== sorted(sportsOf(profile.primarySport))) payload.primarySport = sports;
  return payload;
}
