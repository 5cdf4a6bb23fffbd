import { StyleSheet, View } from 'react-native';

import { color, space } from '../../theme';
import { gradient } from './gradient';

/** What scrolls behind a bar that stays at the bottom fades out above it. The bar contains it. */
export const FooterFade = () => <View style={styles.fade} />;

const styles = StyleSheet.create({
  fade: {
    position: 'absolute',
    bottom: '100%',
    left: 0,
    right: 0,
    height: space.xl,
    pointerEvents: 'none',
    ...gradient(`to top, ${color.ground}, ${color.transparent}`),
  },
});
