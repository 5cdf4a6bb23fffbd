/*
 * Decides the order of the wizard's five steps and whether the current one is answered. A beginner
 * goes from step 3 straight to 5 and back from 5 to 3, so both directions must leave out the same
 * step.
 */
import { hasEnoughDays, type WizardAnswers } from './answers';

export const STEP_TITLES = ['Your goal', 'About you', 'Your week', 'Pick your plan', 'Ready'] as const;
export type Step = 1 | 2 | 3 | 4 | 5;

/** Who begins to run has no plans to choose from. */
const skipsPlans = ({ goalType }: WizardAnswers) => goalType === 'beginner';

export const stepAfter = (step: Step, answers: WizardAnswers): Step =>
  step === 3 && skipsPlans(answers) ? 5 : (Math.min(5, step + 1) as Step);

/** Null leads out of the wizard. */
export function stepBefore(step: Step, answers: WizardAnswers): Step | null {
  if (step === 1) return null;
  return step === 5 && skipsPlans(answers) ? 3 : ((step - 1) as Step);
}

export function isAnswered(step: Step, answers: WizardAnswers): boolean {
  const { goalType, raceDistanceM, raceDate } = answers;
  // Steps 2, 4 and 5 always pass.
  if (step === 1) return goalType === 'race' ? raceDistanceM !== null && raceDate !== null : goalType !== null;
  return step !== 3 || hasEnoughDays(answers);
}
