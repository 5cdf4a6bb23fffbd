/*
 * Asks for the goal and, when that goal has paces, for a target weight and a pace. All values live
 * in the caller's form; each field sends its part through `change`. Choosing a goal also resets
 * the pace to the middle one, because an index means something else in another goal's list.
 */
import { View } from 'react-native';

import { FieldProblem, FormInput } from '@/shell/form';
import { numberInput } from '@/shell/form/typedNumber';
import { AppText } from '@/shell/widgets/AppText';

import { BODY_WEIGHT } from '../../amountKinds';
import { Section } from '../../widgets/Section';
import { GOALS } from '../choices';
import { MIDDLE_PACE, pacesOf } from '../form';
import type { FormProps } from '../FormProps';
import { OptionCards } from './OptionCards';

/** Where to, and how fast. `problem` is what is wrong with the target weight. */
export function GoalFields({ form, change, problem }: FormProps & { problem: string }) {
  // An empty list hides both target and pace. A `rateIdx` beyond the end is shown as the last
  // pace: with three paces, 4 selects index 2. That only affects the display, and the form keeps
  // its number.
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
            <View>
              <FormInput
                label="Target weight"
                {...numberInput(BODY_WEIGHT)}
                value={form.targetWeight}
                onChangeText={(targetWeight) => change({ targetWeight })}
                trailing={<AppText color="muted">kg</AppText>}
              />
              <FieldProblem problem={problem} />
            </View>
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
