/*
 * Draws the bolt and the name in one row, for the sticker and the card alike. accent colours the
 * bolt alone; textStyle comes after the row's own text style and so wins over it.
 */
import { StyleSheet, View, type StyleProp, type TextStyle } from 'react-native';

import { space } from '@/shell/theme';
import { Icon } from '@/shell/widgets/Icon';
import type { Ink } from '@/shell/widgets/look/ink';

import { PictureText } from './PictureText';

export const BrandRow = ({ accent, textStyle }: { accent: Ink; textStyle?: StyleProp<TextStyle> }) => (
  <View style={styles.row}>
    <Icon name="lightning-bolt" size={16} color={accent} />
    <PictureText type="actionSmall" style={[styles.name, textStyle]}>
      KAVEL
    </PictureText>
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
  name: { letterSpacing: 4 },
});
