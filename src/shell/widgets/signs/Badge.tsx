import { StyleSheet, View } from 'react-native';

import { radius } from '../../theme';
import { unreadBadgeLabel } from '../../unreadBadgeLabel';
import { AppText } from '../AppText';
import { inkValue, type Ink } from '../look/ink';

export interface BadgeProps {
  count: number;
  /** What the badge lies on: a ring of it parts the badge from the icon. */
  ground?: Ink;
  /** Its own colour: lime, unless a list of what is unread gives it red. */
  color?: Ink;
}

/** Says how many; draws nothing for none. */
export function Badge({ count, ground = 'ground', color = 'accent' }: BadgeProps) {
  if (count <= 0) return null;
  return (
    <View style={[styles.ring, { backgroundColor: inkValue(ground) }]}>
      <View style={[styles.badge, { backgroundColor: inkValue(color) }]}>
        <AppText type="over" color="onAccent" align="center" allowFontScaling={false} style={styles.text}>
          {unreadBadgeLabel(count)}
        </AppText>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  ring: { padding: 2, borderRadius: radius.pill },
  badge: { minWidth: 17, height: 15, paddingHorizontal: 4, borderRadius: radius.pill },
  text: { fontSize: 10, lineHeight: 15, letterSpacing: 0 },
});
