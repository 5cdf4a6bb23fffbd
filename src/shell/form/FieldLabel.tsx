/*
 * Sets the title above a field, with an optional tag at the far end of its row.
 */
import { StyleSheet, View } from 'react-native';

import { AppText } from '../widgets/AppText';
import { OptionalTag } from './OptionalTag';

export interface FieldLabelProps {
  children: string;
  optional?: boolean;
  /** Nothing stands above it in its card. */
  first?: boolean;
}

/**
 * The title takes the width that is left, which pushes the tag to the end. `first` drops only the
 * margin above.
 */
export function FieldLabel({ children, optional, first }: FieldLabelProps) {
  return (
    <View style={[styles.row, first && styles.first]}>
      <AppText type="over" color="muted" style={styles.label}>
        {children}
      </AppText>
      {optional && <OptionalTag />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', marginTop: 18, marginBottom: 10 },
  first: { marginTop: 0 },
  label: { flex: 1 },
});
