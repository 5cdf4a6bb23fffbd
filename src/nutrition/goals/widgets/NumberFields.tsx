import { StyleSheet, View } from 'react-native';

import { FormInput } from '@/shell/form';
import { space } from '@/shell/theme';

interface NumberFieldsProps<Name extends string> {
  /** By the names of their values, in their order. */
  labels: Record<Name, string>;
  placeholder: string;
  texts: Record<Name, string>;
  onChange(texts: Partial<Record<Name, string>>): void;
}

/** Two fields a row, where their labels fit. */
export const NumberFields = <Name extends string>({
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
        keyboardType="numeric"
        value={texts[name]}
        onChangeText={(text) => onChange({ [name]: text } as Partial<Record<Name, string>>)}
        style={styles.field}
      />
    ))}
  </View>
);

const styles = StyleSheet.create({
  fields: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.s, rowGap: space.l },
  field: { flexGrow: 1, flexBasis: 168, width: 'auto' },
});
