/*
 * Asks for first name, last name and gender. It keeps no state: typing or pressing a chip goes out
 * through change, and the new value comes back in answers.
 */
import { StyleSheet, View } from 'react-native';

import { Chip, ChipRow, FieldLabel, FormInput, GENDER_OPTIONS, SectionCard } from '@/shell/form';
import { space } from '@/shell/theme';

import type { StepProps } from './StepProps';

/**
 * Names are passed on as typed, spaces included; profileChanges trims them when they are sent. A
 * gender chip sets its value, also when it is already selected.
 */
export const AboutStep = ({ answers, change }: StepProps) => (
  <SectionCard title="About you">
    <View style={styles.names}>
      <FormInput
        label="First name"
        value={answers.firstName}
        onChangeText={(firstName) => change({ firstName })}
        autoComplete="given-name"
      />
      <FormInput
        label="Last name"
        value={answers.lastName}
        onChangeText={(lastName) => change({ lastName })}
        autoComplete="family-name"
      />
    </View>
    <FieldLabel>Gender</FieldLabel>
    <ChipRow>
      {GENDER_OPTIONS.map(({ value, label }) => (
        <Chip key={value} label={label} selected={value === answers.gender} onPress={() => change({ gender: value })} />
      ))}
    </ChipRow>
  </SectionCard>
);

const styles = StyleSheet.create({ names: { flexDirection: 'row', gap: space.s } });
