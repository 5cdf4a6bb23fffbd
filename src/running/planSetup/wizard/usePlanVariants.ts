import { useState } from 'react';

import { appAlert } from '@/shell/dialog/appAlert';

import type { PlanSetupRequest, Progression } from '../../plan';
import { previewPlans, type PlanVariant } from './variants';

interface Choice {
  variants: PlanVariant[];
  chosen: PlanVariant | null;
  /** Only where the runner wants another one than the variant's own. */
  progression: Progression | null;
}

/** The plans to choose from, and the choice. */
export function usePlanVariants() {
  const [{ variants, chosen, progression }, setChoice] = useState<Choice>({
    variants: [],
    chosen: null,
    progression: null,
  });
  const [isLoading, setIsLoading] = useState(false);

  const load = async (goal: PlanSetupRequest) => {
    setIsLoading(true);
    try {
      const found = await previewPlans(goal);
      const best = found.find(({ recommended }) => recommended) ?? found[0] ?? null;
      setChoice({ variants: found, chosen: best, progression: null });
    } catch {
      appAlert('Error', 'Could not build plan previews — check your connection.');
    }
    setIsLoading(false);
  };

  return {
    variants,
    chosen,
    progression: progression ?? chosen?.progression ?? 'steady',
    isLoading,
    load,
    choose: (variant: PlanVariant) => setChoice({ variants, chosen: variant, progression: null }),
    setProgression: (next: Progression) => setChoice({ variants, chosen, progression: next }),
  };
}
export type PlanVariants = ReturnType<typeof usePlanVariants>;
