/*
 * Draws a group of number fields for the macros or the limits. It holds no text of its own: each
 * keystroke goes up to the draft and returns through `texts`.
 */
import { StyleSheet, View } from 'react-native';

import { FormInput } from '@/shell/form';
import { space } from '@/shell/theme';

import { TARGET_KINDS } from '../targets';

interface NumberFieldsProps<Name extends keyof typeof TARGET_KINDS> {
  /** By the names of their values, in their order. */
  labels: Record<Name, string>;
  placeholder: string;
  texts: Record<Name, string>;
  /**
   * Gets only the field that changed, for the caller to merge into its draft.
   */
  onChange(texts: Partial<Record<Name, string>>): void;
}

/** Two fields a row, where their labels fit. */
export const NumberFields = <Name extends keyof typeof TARGET_KINDS>({
  labels,
  placeholder,
  texts,
  onChange,
}: NumberFieldsProps<Name>) => (
  <View style={styles.fields}>
    {(Object.keys(labels) as Name[]).map((name) => (
      <FormInput
        key={name}
        label={labels[name]}
        placeholder={placeholder}
        number={TARGET_KINDS[name]}
        value={texts[name]}
        onChangeText={(text) => onChange({ [name]: text } as Partial<Record<Name, string>>)}
        style={styles.field}
      />
    ))}
  </View>
);

/**
 * Each field asks for 168 and grows to fill its row. Where two and their gap don't fit, they wrap,
 * and a field left alone takes the full width.
 */
const styles = StyleSheet.create({
  fields: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.s, rowGap: space.l },
  field: { flexGrow: 1, flexBasis: 168, width: 'auto' },
});
