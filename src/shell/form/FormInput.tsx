import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { Field, type FieldProps } from '../widgets/Field';

export interface FormInputProps extends FieldProps {
  style?: StyleProp<ViewStyle>;
}

/** As wide as its row; several in one row share it. */
export function FormInput({ style, ...field }: FormInputProps) {
  return (
    <View style={[styles.place, style]}>
      <Field {...field} />
    </View>
  );
}

const styles = StyleSheet.create({
  place: { flexShrink: 1, width: '100%', minWidth: 0 },
});
