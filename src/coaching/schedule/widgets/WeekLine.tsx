/*
 * Shows a span of seven days between two arrows. It keeps no date itself: a press hands the new
 * first day to the parent, and the line moves when that comes back as a prop.
 */
import { StyleSheet, View } from 'react-native';

import { shortDay } from '@/core/format';
import { addDaysIso, type LocalDate } from '@/core/localDate';
import { AppText } from '@/shell/widgets/AppText';
import { IconButton } from '@/shell/widgets/IconButton';

export interface WeekLineProps {
  /**
   * Both ends count, so the last day is six further on: from 1 March the line runs to 7 March, and
   * the next starts on 8 March.
   */
  firstDay: LocalDate;
  onChange(firstDay: LocalDate): void;
}

/** Which seven days show, and the way to others. */
export const WeekLine = ({ firstDay, onChange }: WeekLineProps) => (
  <View style={styles.line}>
    <IconButton icon="chevron-left" label="Previous week" onPress={() => onChange(addDaysIso(firstDay, -7))} />
    <AppText type="bodyStrong" color="soft">
      {shortDay(firstDay)} – {shortDay(addDaysIso(firstDay, 6))}
    </AppText>
    <IconButton icon="chevron-right" label="Next week" onPress={() => onChange(addDaysIso(firstDay, 7))} />
  </View>
);

const styles = StyleSheet.create({
  // The arrows stand above the outer days.
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
});
