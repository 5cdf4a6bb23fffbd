/*
 * Draws a centred spinner in a padded row, whose role and label tell a screen reader that more is
 * loading; `color` goes to the spinner unchanged.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '../theme';
import type { Ink } from '../widgets/look/ink';
import { Spinner } from '../widgets/Spinner';

/** Stands where a growing list goes on. */
export function ListSpinner({ color }: { color?: Ink }) {
  return (
    <View role="progressbar" aria-label="Loading more" style={styles.place}>
      <Spinner color={color} />
    </View>
  );
}

const styles = StyleSheet.create({ place: { alignItems: 'center', paddingVertical: space.l } });
