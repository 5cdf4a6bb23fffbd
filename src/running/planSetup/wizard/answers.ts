import { addDaysIso, localToday, type LocalDate } from '@/core/localDate';

import type { Ability, BodyPart, GoalType, PlanSetupRequest, RunPlanGoal } from '../../plan';
import { seedK5, targetOver } from '../../raceDistances';
import { offeredDistances, type RaceEvent } from '../../races/records';

export interface WizardAnswers {
  goalType: GoalType | null;
  raceDistanceM: number | null;
  raceDate: LocalDate | null;
  targetTimeS: number | null;
  /** Of the catalogue; it joins the runner's races once the plan stands. */
  pickedEventId: string | null;
  /** Where it is: whoever comes back to this step finds it in sight. */
  pickedCountry: string;
  ability: Ability | '';
  /** The last hard effort. */
  effortDistanceM: number | null;
  effortTimeS: number | null;
  currentInjuries: BodyPart[];
  pastInjuries: BodyPart[];
  /** The server places the sessions. */
  isAnyDay: boolean;
  /** 0 is Monday. */
  chosenDays: number[];
  includeStrength: boolean;
}

export const openingAnswers: WizardAnswers = {
  goalType: null,
  raceDistanceM: null,
  raceDate: null,
  targetTimeS: null,
  pickedEventId: null,
  pickedCountry: '',
  ability: '',
  effortDistanceM: null,
  effortTimeS: null,
  currentInjuries: [],
  pastInjuries: [],
  isAnyDay: true,
  chosenDays: [],
  includeStrength: true,
};

const FEWEST_DAYS = 2;

/** What a plan that is on already says. */
export function answersOf(goal: RunPlanGoal | null): Partial<WizardAnswers> {
  if (!goal?.enabled) return {};
  const hasDays = goal.available_days.length >= FEWEST_DAYS;
  return {
    goalType: goal.goal_type,
    raceDistanceM: goal.race_distance_m,
    raceDate: goal.race_date && goal.race_date > localToday() ? goal.race_date : null,
    targetTimeS: goal.target_time_s,
    ability: goal.ability,
    currentInjuries: goal.current_injuries,
    pastInjuries: goal.past_injuries,
    includeStrength: goal.include_strength,
    ...(hasDays && { isAnyDay: false, chosenDays: goal.available_days }),
  };
}

/** What takes the place of answers from an earlier visit: a race that is over by now needs another day. */
export const outdated = ({ raceDate }: WizardAnswers): Partial<WizardAnswers> =>
  raceDate && raceDate <= localToday() ? { raceDate: null, pickedEventId: null } : {};

export const toggled = <Item>(items: readonly Item[], item: Item): Item[] =>
  items.includes(item) ? items.filter((one) => one !== item) : [...items, item];

/** A target goes along; none comes by itself, since the plan would measure the runner by it. */
export const chooseDistance = (answers: WizardAnswers, distanceM: number): Partial<WizardAnswers> => ({
  raceDistanceM: distanceM,
  targetTimeS: targetOver(distanceM, answers),
});

const NAMED_DISTANCES = [
  ['50k', 50000],
  ['half', 21097],
  ['marathon', 42195],
  ['10k', 10000],
  ['5k', 5000],
] as const;

/** Which of an event's distances it is run over, as far as that is clear. */
function distanceOf(event: RaceEvent, chosen: number | null): number | null {
  const offered = offeredDistances(event);
  const name = event.name.toLowerCase();
  const named = NAMED_DISTANCES.find(([word]) => name.includes(word))?.[1];
  if (named && offered.includes(named)) return named;
  if (offered.length === 1) return offered[0]!;
  return offered.length > 0 && chosen && !offered.includes(chosen) ? null : chosen;
}

/** The picked event is given up again; what it brought stays. */
export function pickEvent(answers: WizardAnswers, event: RaceEvent): Partial<WizardAnswers> {
  if (event.id === answers.pickedEventId) return { pickedEventId: null };
  const raceDistanceM = distanceOf(event, answers.raceDistanceM);
  return {
    pickedEventId: event.id,
    raceDate: event.date,
    raceDistanceM,
    targetTimeS: targetOver(raceDistanceM, answers),
  };
}

export const seedOf = ({ effortDistanceM, effortTimeS }: WizardAnswers): number | null =>
  effortDistanceM && effortTimeS ? seedK5(effortDistanceM, effortTimeS) : null;

/** The goal as the server wants it. What isn't known is left out; null would mean that there is none. */
export function goalPayload(answers: WizardAnswers): PlanSetupRequest {
  const goalType = answers.goalType ?? 'race';
  const isRace = goalType === 'race';
  const seed = seedOf(answers);
  return {
    goal_type: goalType,
    race_distance_m: isRace ? answers.raceDistanceM : null,
    race_date: isRace ? answers.raceDate : null,
    target_time_s: isRace ? answers.targetTimeS : null,
    ...(answers.ability && { ability: answers.ability }),
    ...(seed !== null && { seed_k5_s: seed }),
    current_injuries: answers.currentInjuries,
    past_injuries: answers.pastInjuries,
    available_days: answers.isAnyDay ? [] : [...answers.chosenDays].sort((a, b) => a - b),
    include_strength: answers.includeStrength,
  };
}

/** Where the calendar opens. */
export const usualRaceDate = (): LocalDate => addDaysIso(localToday(), 56);

export const hasEnoughDays = ({ isAnyDay, chosenDays }: WizardAnswers): boolean =>
  isAnyDay || chosenDays.length >= FEWEST_DAYS;
