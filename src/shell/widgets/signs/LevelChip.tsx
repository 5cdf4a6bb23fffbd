import { StyleSheet, View } from 'react-native';

import { color, radius } from '../../theme';
import { AppText } from '../AppText';

export interface LevelChipProps {
  level?: number | null;
  size?: 'small' | 'medium';
  /** Stands on a lit row, where its usual ground wouldn't show. */
  onLit?: boolean;
}

/** Somebody's level, beside their name; nothing for those who have none yet. */
export function LevelChip({ level, size = 'small', onLit }: LevelChipProps) {
  if (!level || level < 1) return null;
  return (
    <View style={[styles.chip, size === 'medium' && styles.medium, onLit && styles.onLit]}>
      <AppText type="over" color="accent" numberOfLines={1} style={size === 'medium' ? styles.mediumText : styles.text}>
        {`LV ${level}`}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexShrink: 0,
    alignSelf: 'center',
    paddingHorizontal: 5,
    paddingVertical: 2,
    borderRadius: radius.tag,
    backgroundColor: color.accentGround,
  },
  medium: { paddingHorizontal: 8, paddingVertical: 3 },
  onLit: { backgroundColor: color.ground },
  text: { fontSize: 9, lineHeight: 12, letterSpacing: 0.4 },
  mediumText: { fontSize: 12, lineHeight: 16, letterSpacing: 0.4 },
});
