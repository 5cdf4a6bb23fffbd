import { useState } from 'react';

import { refusalOr } from '@/core/api/apiError';
import { appAlert } from '@/shell/dialog/appAlert';

import type { PlanSetupRequest, Progression } from '../../plan';
import { previewPlans, type PlanVariant } from './variants';

const wordsFor = refusalOr('Could not build plan previews — check your connection.');

interface Choice {
  /** What they were proposed for. */
  goal: PlanSetupRequest | null;
  variants: PlanVariant[];
  chosen: PlanVariant | null;
  /** Only where the runner wants another one than the variant's own. */
  progression: Progression | null;
}

const none: Choice = { goal: null, variants: [], chosen: null, progression: null };

/** The plans to choose from, and the choice. */
export function usePlanVariants() {
  const [choice, setChoice] = useState(none);
  const { variants, chosen, progression } = choice;
  const [isLoading, setIsLoading] = useState(false);

  const load = async (goal: PlanSetupRequest) => {
    setIsLoading(true);
    try {
      const found = await previewPlans(goal);
      const best = found.find(({ recommended }) => recommended) ?? found[0] ?? null;
      setChoice({ goal, variants: found, chosen: best, progression: null });
    } catch (error) {
      // Those for another race or other days lead somewhere else.
      if (JSON.stringify(choice.goal) !== JSON.stringify(goal)) setChoice(none);
      appAlert('Error', wordsFor(error));
    }
    setIsLoading(false);
  };

  return {
    variants,
    chosen,
    progression: progression ?? chosen?.progression ?? 'steady',
    isLoading,
    load,
    choose: (variant: PlanVariant) => setChoice({ ...choice, chosen: variant, progression: null }),
    setProgression: (next: Progression) => setChoice({ ...choice, progression: next }),
  };
}
export type PlanVariants = ReturnType<typeof usePlanVariants>;
