/*
 * Offers the activity levels as cards, of which one at most is selected. Pressing the selected
 * card empties the answer, and profileChanges then leaves activityLevel out.
 */
import { ACTIVITY_OPTIONS, OptionCard, OptionGroup, SectionCard } from '@/shell/form';

import type { StepProps } from './StepProps';

export const ActivityStep = ({ answers: { activity }, change }: StepProps) => (
  <SectionCard title="How active are you?">
    <OptionGroup>
      {ACTIVITY_OPTIONS.map(({ value, ...option }) => (
        <OptionCard
          key={value}
          {...option}
          selected={value === activity}
          onPress={() => change({ activity: value === activity ? '' : value })}
        />
      ))}
    </OptionGroup>
  </SectionCard>
);
