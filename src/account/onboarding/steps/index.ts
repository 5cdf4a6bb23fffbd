/*
 * Gathers the step components into the sequence that the onboarding screen walks through.
 */
import type { ComponentType } from 'react';

import { AboutStep } from './AboutStep';
import { ActivityStep } from './ActivityStep';
import { BodyStep } from './BodyStep';
import { CountryStep } from './CountryStep';
import { GoalStep } from './GoalStep';
import { NutritionStep } from './NutritionStep';
import { ReadinessStep } from './ReadinessStep';
import { RevealStep } from './RevealStep';
import { SportStep } from './SportStep';
import type { StepProps } from './StepProps';

/**
 * The order here is the order on the screen, which keeps an index into this list. RevealStep has
 * to stay last, since the last step's button sends the answers.
 */
export const STEPS: readonly ComponentType<StepProps>[] = [
  SportStep,
  GoalStep,
  AboutStep,
  BodyStep,
  ActivityStep,
  NutritionStep,
  ReadinessStep,
  CountryStep,
  RevealStep,
];
