import { StyleSheet, View } from 'react-native';

import { color, space } from '../../theme';
import { gradient } from './gradient';

/**
 * What scrolls under a header fades out below it. `ScreenHeader` has its own; a further row that stays below the header
 * ends with one too, and lies above the list by its `zIndex`.
 */
export const HeaderFade = () => <View style={styles.fade} />;

const styles = StyleSheet.create({
  fade: {
    position: 'absolute',
    top: '100%',
    left: 0,
    right: 0,
    height: space.s,
    pointerEvents: 'none',
    ...gradient(`to bottom, ${color.ground}, ${color.transparent}`),
  },
});
