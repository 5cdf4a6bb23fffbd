/*
 * What a step works with: all answers so far, and a way to change some.
 */
import type { Answers } from '../answers';

export interface StepProps {
  answers: Answers;
  change(answers: Partial<Answers>): void;
}
