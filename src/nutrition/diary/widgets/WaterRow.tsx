/*
 * Shows the day's water as a row of glasses to press, with the count behind them. No count is kept
 * here: a press reports the new total through onChange, and the glasses change once the owner
 * passes it back.
 */
import { StyleSheet, View } from 'react-native';

import { hapticSelection } from '@/shell/haptics';
import { color, macroColor, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

/**
 * The number of glasses drawn, not a limit on the count: with 10 all eight are full and the text
 * reads "10/8".
 */
const WATER_GLASSES = 8;
/**
 * Counted from 1, so that a glass's number is the total that a press on it sets.
 */
const GLASSES = Array.from({ length: WATER_GLASSES }, (_, index) => index + 1);

export interface WaterRowProps {
  glasses: number;
  onChange(glasses: number): void;
}

/** A tap fills the glasses up to this one; on the last full one it empties it. */
export const WaterRow = ({ glasses, onChange }: WaterRowProps) => (
  <View style={styles.row}>
    <Icon name="cup-water" size={size.iconMedium} color="muted" />
    <View role="group" aria-label="Water" style={styles.glasses}>
      {GLASSES.map((glass) => (
        <Touchable
          key={glass}
          role="button"
          aria-label={`${glass} of ${WATER_GLASSES} glasses`}
          aria-pressed={glass <= glasses}
          onPress={() => {
            hapticSelection();
            // With 3 full, the fifth gives 5 and the second gives 2; the third gives 2 as well.
            // The first gives 0 when it's the only full one, which is the way back to none.
            onChange(glass === glasses ? glass - 1 : glass);
          }}
          style={styles.touch}
        >
          <View style={[styles.glass, glass <= glasses && styles.full]} />
        </Touchable>
      ))}
    </View>
    <AppText type="bodyStrong" accessibilityLiveRegion="polite">
      {`${glasses}/${WATER_GLASSES}`}
    </AppText>
  </View>
);

/**
 * The touch areas share the width and keep the full touch height; the drawn glass stays small in
 * their middle.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  glasses: { flex: 1, flexDirection: 'row' },
  touch: { flex: 1, minHeight: size.touch, alignItems: 'center', justifyContent: 'center' },
  glass: {
    width: 20,
    height: 24,
    borderWidth: 1,
    borderColor: color.muted,
    borderTopLeftRadius: 3,
    borderTopRightRadius: 3,
    borderBottomLeftRadius: 7,
    borderBottomRightRadius: 7,
  },
  full: { borderColor: macroColor.carbs, backgroundColor: macroColor.carbs },
});
