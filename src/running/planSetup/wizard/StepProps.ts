/*
 * A step reads all answers but hands back only the fields it changes.
 */
import type { WizardAnswers } from './answers';

export interface StepProps {
  answers: WizardAnswers;
  change(answers: Partial<WizardAnswers>): void;
}
