import { StyleSheet, View } from 'react-native';

import { radius } from '../../theme';
import { AppText } from '../AppText';
import { groundOf, type Ink } from '../look/ink';

export interface TagProps {
  label: string;
  color?: Ink;
}

/** Says what a thing is. */
export function Tag({ label, color = 'soft' }: TagProps) {
  return (
    <View style={[styles.tag, { backgroundColor: groundOf(color) }]}>
      <AppText type="over" color={color} numberOfLines={1} style={styles.text}>
        {label}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  tag: { alignSelf: 'center', minHeight: 20, justifyContent: 'center', paddingHorizontal: 7, borderRadius: radius.tag },
  text: { letterSpacing: 0.5 },
});
