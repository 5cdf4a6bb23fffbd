import { StyleSheet, View } from 'react-native';

import { size } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { PillButton } from '@/shell/widgets/PillButton';

import type { SetValues } from './setChanges';

interface RefusedSetProps {
  values: SetValues | undefined;
  onRetry(): void;
}

/** Under a set whose change could not be saved: what was entered isn't lost. */
export function RefusedSet({ values, onRetry }: RefusedSetProps) {
  if (!values) return null;
  return (
    <View style={styles.row}>
      <AppText type="small" color="bad" style={styles.text}>
        Not saved: {values.reps} × {values.weightKg} kg
      </AppText>
      <PillButton label="Try again" look={look} height={size.touch} type="actionSmall" side={SIDE} onPress={onRetry} />
    </View>
  );
}

const SIDE = 10;
const look = { ground: 'transparent', ink: 'text' } as const;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', marginRight: -SIDE },
  text: { flexGrow: 1, flexShrink: 1 },
});
