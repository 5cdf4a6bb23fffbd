import { useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';

import { parseOptionalNumber } from '@/core/numbers';
import { useTypeStyles } from '@/shell/fonts/typeface';
import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import type { Macros } from '../records';

/** As they are typed. */
export type AmountTexts = Record<keyof Macros, string>;

export const noAmounts: AmountTexts = { calories: '', protein_g: '', carbs_g: '', fat_g: '' };

const FIELDS = ['calories', 'protein_g', 'carbs_g', 'fat_g'] as const;

const amountOf = (text: string) => Math.max(0, parseOptionalNumber(text) ?? 0);

/** What is empty or no number counts as none. */
export const readAmounts = (texts: AmountTexts): Macros => ({
  calories: amountOf(texts.calories),
  protein_g: amountOf(texts.protein_g),
  carbs_g: amountOf(texts.carbs_g),
  fat_g: amountOf(texts.fat_g),
});

export const amountTexts = ({ calories, protein_g, carbs_g, fat_g }: Macros): AmountTexts => ({
  calories: String(calories),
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
  <View style={styles.row}>
    {FIELDS.map((field, index) => (
      <SmallField
        key={field}
        label={labels[index]!}
        value={value[field]}
        onChangeText={(text) => onChange({ ...value, [field]: text })}
      />
    ))}
  </View>
);

interface SmallFieldProps {
  label: string;
  value: string;
  onChangeText(text: string): void;
}

function SmallField({ label, ...input }: SmallFieldProps) {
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
        inputMode="decimal"
        autoComplete="off"
        maxLength={6}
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
