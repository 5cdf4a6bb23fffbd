/*
 * Shows a centred spinner with some room above and below, labelled for screen readers as loading
 * more.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '../theme';
import { Spinner } from '../widgets/Spinner';

/** Stands where a growing list goes on. */
export function ListSpinner() {
  return (
    <View role="progressbar" aria-label="Loading more" style={styles.place}>
      <Spinner />
    </View>
  );
}

const styles = StyleSheet.create({ place: { alignItems: 'center', paddingVertical: space.l } });
