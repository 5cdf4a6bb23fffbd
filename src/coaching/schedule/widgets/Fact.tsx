/*
 * Shows a small icon with a single line of text; when room is short the text shrinks and is cut,
 * as the row can't grow wider than its parent.
 */
import { StyleSheet, View } from 'react-native';

import { size } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon, type IconName } from '@/shell/widgets/Icon';

/** One thing to know about a session. */
export const Fact = ({ icon, text }: { icon: IconName; text: string }) => (
  <View style={styles.fact}>
    <Icon name={icon} size={size.iconSmall} color="muted" />
    <AppText type="small" color="soft" numberOfLines={1} style={styles.text}>
      {text}
    </AppText>
  </View>
);

const styles = StyleSheet.create({
  fact: { flexDirection: 'row', alignItems: 'center', gap: 6, maxWidth: '100%' },
  text: { flexShrink: 1 },
});
