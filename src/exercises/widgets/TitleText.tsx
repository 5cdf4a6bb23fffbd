import { StyleSheet } from 'react-native';

import { color, size, type } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

/** A title over a film. */
export const TitleText = ({ children }: { children: string }) => (
  <AppText type="head" role="heading" numberOfLines={1} style={styles.title}>
    {children}
  </AppText>
);

const styles = StyleSheet.create({
  title: {
    flex: 1,
    minWidth: 0,
    paddingVertical: (size.touch - type.head.lineHeight) / 2,
    textShadowColor: color.ground,
    textShadowOffset: { width: 0, height: 1 },
    textShadowRadius: 4,
  },
});
