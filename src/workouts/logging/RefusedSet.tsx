import { StyleSheet, View } from 'react-native';

import { kilograms } from '@/core/format';
import { size } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { PillButton } from '@/shell/widgets/buttons/PillButton';

import type { SentSet } from './refusedSets';

interface RefusedSetProps {
  refusal: SentSet | undefined;
  onRetry(): void;
}

/** Under a set that the server didn't take as it was entered or done: that isn't lost. */
export function RefusedSet({ refusal, onRetry }: RefusedSetProps) {
  if (!refusal) return null;
  const { payload, lastError } = refusal;
  return (
    <View style={styles.row}>
      <AppText type="small" color="bad" style={styles.text}>
        Not saved: {payload.reps} × {kilograms(payload.weightKg)}. {lastError}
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
