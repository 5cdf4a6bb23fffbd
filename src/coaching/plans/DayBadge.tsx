/*
 * Draws a small tag from the week and day numbers. It asks for just these two fields of a PlanDay,
 * so that callers can spread a whole day into it.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import type { PlanDay } from '../planRecords';

/** Which day of the plan it is: "W2 D3". */
export const DayBadge = ({ weekNumber, dayNumber }: Pick<PlanDay, 'weekNumber' | 'dayNumber'>) => (
  <View style={styles.badge}>
    <AppText type="actionSmall" color="accent" numberOfLines={1}>
      W{weekNumber} D{dayNumber}
    </AppText>
  </View>
);

const styles = StyleSheet.create({
  badge: { paddingVertical: 4, paddingHorizontal: 8, borderRadius: radius.tag, backgroundColor: color.accentGround },
});
