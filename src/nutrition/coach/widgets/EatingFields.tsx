/*
 * Offers the diet style and the protein level, and passes each choice to `change` as a partial
 * update of the form.
 */
import { AppText } from '@/shell/widgets/AppText';

import { ChoiceCards } from '../../widgets/ChoiceCards';
import { Section } from '../../widgets/Section';
import { DIET_STYLES, PROTEIN_LEVELS } from '../choices';
import type { FormProps } from '../FormProps';
import { OptionCards } from './OptionCards';

/** How the calories divide. */
export function EatingFields({ form, change }: FormProps) {
  // This style overrules the protein level, so its cards are disabled. The level stays in the form
  // untouched and applies again once another style is chosen.
  const hasMostProtein = form.dietStyle === 'high_protein';
  return (
    <>
      <Section title="DIET STYLE">
        <OptionCards options={DIET_STYLES} value={form.dietStyle} onChange={(dietStyle) => change({ dietStyle })} />
      </Section>
      <Section title="PROTEIN">
        <ChoiceCards
          inOneRow
          label="Protein"
          options={PROTEIN_LEVELS}
          value={form.proteinLevel}
          disabled={hasMostProtein}
          onChange={(proteinLevel) => change({ proteinLevel })}
        />
        {hasMostProtein && (
          <AppText type="small" color="muted">
            High-protein style always uses the top protein target.
          </AppText>
        )}
      </Section>
    </>
  );
}
