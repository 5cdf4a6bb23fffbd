import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { Field, type FieldProps } from '../widgets/Field';
import { FieldProblem } from './FieldProblem';
import { numberInput, readNumber, type NumberKind } from './typedNumber';

export interface FormInputProps extends FieldProps {
  /** For a number: which ones the field takes. It says so itself when the text is none of them. */
  number?: NumberKind;
  style?: StyleProp<ViewStyle>;
}

/** As wide as its row; several in one row share it. */
export function FormInput({ number, style, ...field }: FormInputProps) {
  return (
    <View style={[styles.place, style]}>
      <Field {...(number && numberInput(number))} {...field} />
      {number && <FieldProblem problem={readNumber(field.value, number).problem} />}
    </View>
  );
}

const styles = StyleSheet.create({
  place: { flexShrink: 1, width: '100%', minWidth: 0 },
});
