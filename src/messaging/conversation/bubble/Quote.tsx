import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import type { MessageReplyRef } from '../../messages/records';

/** What the message answers. */
export const Quote = ({ senderUsername, preview }: MessageReplyRef) => (
  <View style={styles.quote}>
    <AppText type="small" numberOfLines={1}>
      @{senderUsername || 'user'}
    </AppText>
    <AppText type="small" color="soft" numberOfLines={1}>
      {preview}
    </AppText>
  </View>
);

const styles = StyleSheet.create({
  quote: {
    marginTop: space.xs,
    paddingLeft: space.s,
    borderLeftWidth: 3,
    borderLeftColor: color.accent,
    borderRadius: radius.mark / 3,
  },
});
