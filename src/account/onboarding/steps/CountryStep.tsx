/*
 * Asks for the country with CountryPicker and passes the picked value on as the country answer.
 */
import { SectionCard } from '@/shell/form';

import { CountryPicker } from '../../widgets/CountryPicker';
import type { StepProps } from './StepProps';

export const CountryStep = ({ answers: { country }, change }: StepProps) => (
  <SectionCard title="Country / Region">
    <CountryPicker label="Select country" value={country} onChange={(value) => change({ country: value })} />
  </SectionCard>
);
