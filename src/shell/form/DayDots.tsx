/*
 * Shows the training days as a row of round radio buttons and reports the text of the one that is
 * tapped. The choice lives with the parent: a tap changes nothing here until a new `value` comes
 * back.
 */
import { StyleSheet, View } from 'react-native';

import { radius, space } from '../theme';
import { AppText } from '../widgets/AppText';
import { Touchable } from '../widgets/Touchable';
import { TRAINING_DAYS } from './options';
import { ACCENT, BG, BORDER } from './palette';

export interface DayDotsProps {
  /** One of the texts "1" to "7", or empty. */
  value: string;
  /**
   * Is also called for the day that is already chosen; a tap doesn't clear it.
   */
  onPress(value: string): void;
}

/**
 * The largest width of a dot, which may shrink; `aspectRatio` keeps it round.
 */
const DIAMETER = 40;

/** How many days a week. */
export function DayDots({ value, onPress }: DayDotsProps) {
  return (
    <View role="radiogroup" style={styles.row}>
      {TRAINING_DAYS.map((day) => {
        // Texts are compared as they are: "3" marks the third dot, while "03" or an empty text
        // marks none.
        const isSelected = day === value;
        return (
          <Touchable
            key={day}
            role="radio"
            aria-checked={isSelected}
            aria-label={day === '1' ? '1 day' : `${day} days`}
            // Neighbours share the room between them.
            reach={space.s / 2}
            onPress={() => onPress(day)}
            style={[styles.dot, isSelected && styles.selected]}
          >
            <AppText
              type="bodyStrong"
              color={isSelected ? 'onAccent' : 'soft'}
              style={[styles.figure, isSelected && styles.bold]}
            >
              {day}
            </AppText>
          </Touchable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  dot: {
    // A week stays on one line: on a narrow phone its days are smaller.
    flexShrink: 1,
    width: DIAMETER,
    aspectRatio: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: BORDER,
    borderRadius: radius.pill,
    backgroundColor: BG,
  },
  selected: { borderColor: ACCENT, backgroundColor: ACCENT },
  figure: { fontVariant: ['tabular-nums'] },
  bold: { fontWeight: '700' },
});
