import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

interface FileCardProps {
  title: string;
  detail: string;
  width: number;
  /** A picture or an icon, as large as a fingertip. */
  children: ReactNode;
  /** Missing while there is nothing to open. */
  onPress?(): void;
}

/** Something that came with a message and opens elsewhere. */
export const FileCard = ({ title, detail, width, children, onPress }: FileCardProps) => (
  <Touchable role="button" disabled={!onPress} onPress={onPress} style={[styles.card, { width }]}>
    <View style={styles.picture}>{children}</View>
    <View style={styles.texts}>
      <AppText type="bodyStrong" numberOfLines={1}>
        {title}
      </AppText>
      <AppText type="caption" color="soft" numberOfLines={1}>
        {detail}
      </AppText>
    </View>
  </Touchable>
);

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center', gap: space.m, maxWidth: '100%' },
  picture: {
    width: size.touch,
    height: size.touch,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: radius.inner,
    backgroundColor: color.control,
  },
  texts: { flex: 1 },
});
