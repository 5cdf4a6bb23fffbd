/*
 * Asks whether training should adapt to readiness, as a yes, a no or no answer.
 */
import { SectionCard } from '@/shell/form';

import type { StepProps } from './StepProps';
import { YesNoCards } from './YesNoCards';

/**
 * Null leaves readinessModulation out of the profile's changes, whereas false is sent as a real
 * no.
 */
export const ReadinessStep = ({ answers: { adaptsTraining }, change }: StepProps) => (
  <SectionCard title="Readiness & recovery" hint="Your choice — change it anytime in Settings">
    <YesNoCards
      value={adaptsTraining}
      onChange={(value) => change({ adaptsTraining: value })}
      yes={{ label: 'Adapt my training', desc: 'On strained days, hold back volume and lighten lifting suggestions' }}
      no={{ label: 'Show info only', desc: 'See your readiness, but keep the plan unchanged' }}
    />
  </SectionCard>
);
