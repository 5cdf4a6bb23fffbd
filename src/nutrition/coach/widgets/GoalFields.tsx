import { FormInput } from '@/shell/form';
import { AppText } from '@/shell/widgets/AppText';

import { Section } from '../../widgets/Section';
import { GOALS } from '../choices';
import { MIDDLE_PACE, pacesOf } from '../form';
import type { FormProps } from '../FormProps';
import { OptionCards } from './OptionCards';

/** Where to, and how fast. */
export function GoalFields({ form, change }: FormProps) {
  const paces = pacesOf(form.goalType);
  return (
    <>
      <OptionCards
        options={GOALS}
        value={form.goalType}
        onChange={(goalType) => change({ goalType: goalType || form.goalType, rateIdx: MIDDLE_PACE })}
      />
      {paces.length > 0 && (
        <>
          <Section title="TARGET WEIGHT (OPTIONAL)">
            <FormInput
              label="Target weight"
              keyboardType="decimal-pad"
              value={form.targetWeight}
              // Many keyboards have no other decimal key.
              onChangeText={(text) => change({ targetWeight: text.replace(',', '.') })}
              trailing={<AppText color="muted">kg</AppText>}
            />
          </Section>
          <Section title="PACE">
            <OptionCards
              options={paces.map(({ label }, value) => ({ value, label }))}
              value={Math.min(form.rateIdx, paces.length - 1)}
              onChange={(rateIdx) => change({ rateIdx })}
            />
          </Section>
        </>
      )}
    </>
  );
}
