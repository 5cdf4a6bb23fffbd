/*
 * Asks for units, weight, height, age and body fat, all of them optional. The numbers stay texts
 * in the chosen unit until profileChanges reads them, so the unit and the texts have to change
 * together.
 */
import { StyleSheet, View } from 'react-native';

import { FieldLabel, FieldProblem, FormInput, SectionCard, Segmented } from '@/shell/form';
import { space } from '@/shell/theme';

import { readAge } from '../../age';
import { height, type UnitSystem, weight } from '../../bodyUnits';
import { BodyFatPicker } from '../../widgets/BodyFatPicker';
import type { StepProps } from './StepProps';

/**
 * With "as const" the values keep their literal types instead of widening to string.
 */
const UNITS = [
  { value: 'metric', label: 'Metric' },
  { value: 'imperial', label: 'Imperial' },
] as const;

export function BodyStep({ answers, change }: StepProps) {
  const isImperial = answers.units === 'imperial';
  // Sends the unit and both converted texts in one change, so that no number stands beside the
  // wrong unit. Without the conversion, 80 typed as kilograms would later be read as 80 pounds,
  // about 36 kg.
  const changeUnits = (units: UnitSystem) =>
    change({
      units,
      weight: weight.convert(answers.weight, answers.units, units),
      height: height.convert(answers.height, answers.units, units),
    });
  // The age's problem shows while typing; the same readAge problem makes problemOf hold back
  // Continue.
  return (
    <SectionCard title="Body" hint="Powers your targets — all optional">
      <View style={styles.fields}>
        <Segmented onCard label="Units" options={UNITS} value={answers.units} onChange={changeUnits} />
        <View style={styles.measures}>
          <FormInput
            label={isImperial ? 'Weight (lb)' : 'Weight (kg)'}
            value={answers.weight}
            onChangeText={(text) => change({ weight: text })}
            number={weight.kinds[answers.units]}
          />
          <FormInput
            label={isImperial ? 'Height (in)' : 'Height (cm)'}
            value={answers.height}
            onChangeText={(text) => change({ height: text })}
            number={height.kinds[answers.units]}
          />
        </View>
        <View>
          <FormInput
            label="Age"
            value={answers.age}
            onChangeText={(age) => change({ age })}
            keyboardType="number-pad"
          />
          <FieldProblem problem={readAge(answers.age).problem} />
        </View>
      </View>
      <FieldLabel optional>Body fat %</FieldLabel>
      <BodyFatPicker value={answers.bodyFat} onChange={(bodyFat) => change({ bodyFat })} />
    </SectionCard>
  );
}

const styles = StyleSheet.create({
  fields: { gap: space.l },
  measures: { flexDirection: 'row', gap: space.s },
});
