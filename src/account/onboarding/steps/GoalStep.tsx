/*
 * Offers the goals as chips, one at most being selected. Pressing the selected one empties the
 * goal, which profileChanges then leaves out, so the profile's goal stays as it is.
 */
import { Chip, ChipRow, GOAL_OPTIONS, SectionCard } from '@/shell/form';

import type { StepProps } from './StepProps';

export const GoalStep = ({ answers: { goal }, change }: StepProps) => (
  <SectionCard title="Primary goal" hint="Pick the one that matters most right now">
    <ChipRow>
      {GOAL_OPTIONS.map(({ value, label, icon }) => (
        <Chip
          key={value}
          label={label}
          icon={icon}
          selected={value === goal}
          onPress={() => change({ goal: value === goal ? '' : value })}
        />
      ))}
    </ChipRow>
  </SectionCard>
);
