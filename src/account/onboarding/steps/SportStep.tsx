/*
 * Lets somebody choose any number of sports from a grid.
 */
import { SectionCard, SPORT_OPTIONS, SportGrid } from '@/shell/form';

import type { StepProps } from './StepProps';

export function SportStep({ answers: { sports }, change }: StepProps) {
  // A new sport goes to the end, because primarySport joins them in this order; removing and
  // choosing again moves it last.
  const toggle = (sport: string) =>
    change({ sports: sports.includes(sport) ? sports.filter((other) => other !== sport) : [...sports, sport] });
  return (
    <SectionCard title="What do you train for?" hint="Select all that apply">
      <SportGrid options={SPORT_OPTIONS} selected={new Set(sports)} onToggle={toggle} />
    </SectionCard>
  );
}
