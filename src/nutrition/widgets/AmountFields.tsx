import { useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';

import { roundHalfUp } from '@/core/numbers';
import { useTypeStyles } from '@/shell/fonts/typeface';
import { FieldProblem } from '@/shell/form/FieldProblem';
import { numberInput, numberProblem, readNumber, type NumberKind } from '@/shell/form/typedNumber';
import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import { CALORIES, NUTRIENT_GRAMS } from '../amountKinds';
import type { Macros } from '../records';

/** As they are typed. */
export type AmountTexts = Record<keyof Macros, string>;

export const noAmounts: AmountTexts = { calories: '', protein_g: '', carbs_g: '', fat_g: '' };

const FIELDS = [
  ['calories', 'Calories', CALORIES],
  ['protein_g', 'Protein', NUTRIENT_GRAMS],
  ['carbs_g', 'Carbs', NUTRIENT_GRAMS],
  ['fat_g', 'Fat', NUTRIENT_GRAMS],
] as const satisfies readonly (readonly [keyof Macros, string, NumberKind])[];

const problemOf = (texts: AmountTexts) =>
  numberProblem(FIELDS.map(([field, name, number]) => [name, texts[field], number]));

/** An empty field counts as none. Null when one of them can't be read, which it then says below. */
export function readAmounts(texts: AmountTexts): Macros | null {
  if (problemOf(texts)) return null;
  const amounts = FIELDS.map(([field, , number]) => [field, readNumber(texts[field], number).value ?? 0]);
  return Object.fromEntries(amounts) as Macros;
}

export const amountTexts = ({ calories, protein_g, carbs_g, fat_g }: Macros): AmountTexts => ({
  calories: String(roundHalfUp(calories, 1)),
  protein_g: String(protein_g),
  carbs_g: String(carbs_g),
  fat_g: String(fat_g),
});

export interface AmountFieldsProps {
  /** For calories, protein, carbs and fat. */
  labels: readonly [string, string, string, string];
  value: AmountTexts;
  onChange(value: AmountTexts): void;
}

/** Four numbers beside each other. */
export const AmountFields = ({ labels, value, onChange }: AmountFieldsProps) => (
  <View>
    <View style={styles.row}>
      {FIELDS.map(([field, , number], index) => (
        <SmallField
          key={field}
          label={labels[index]!}
          number={number}
          value={value[field]}
          onChangeText={(text) => onChange({ ...value, [field]: text })}
        />
      ))}
    </View>
    <FieldProblem problem={problemOf(value)} />
  </View>
);

interface SmallFieldProps {
  label: string;
  number: NumberKind;
  value: string;
  onChangeText(text: string): void;
}

function SmallField({ label, number, ...input }: SmallFieldProps) {
  const { figureS } = useTypeStyles();
  const [isFocused, setIsFocused] = useState(false);
  return (
    <View style={styles.field}>
      <AppText type="caption" color="muted" aria-hidden numberOfLines={1}>
        {label}
      </AppText>
      <TextInput
        {...input}
        aria-label={label}
        {...numberInput(number)}
        selectTextOnFocus
        placeholder="0"
        placeholderTextColor={color.muted}
        cursorColor={color.accent}
        selectionColor={color.accent}
        onFocus={() => setIsFocused(true)}
        onBlur={() => setIsFocused(false)}
        style={[figureS, styles.input, isFocused && styles.focused]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: space.s },
  field: { flex: 1, minWidth: 0, gap: space.xs },
  input: {
    width: '100%',
    minHeight: size.buttonLarge,
    paddingHorizontal: space.m,
    paddingVertical: 0,
    color: color.text,
    borderWidth: 1,
    borderColor: color.outline,
    borderRadius: radius.field,
    backgroundColor: color.card,
    outlineWidth: 0,
  },
  focused: { borderColor: color.accent },
});
