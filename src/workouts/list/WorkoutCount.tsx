import { StyleSheet, View } from 'react-native';

import { countOf } from '@/core/format';
import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { HeaderFade } from '@/shell/widgets/look/HeaderFade';
import { PillButton } from '@/shell/widgets/buttons/PillButton';

import { useStore } from '../store';

export interface WorkoutCountProps {
  planTitle?: string;
  onCreateWorkout(): void;
}

/** The line above the list: how many workouts there are, and the way to a new one. */
export function WorkoutCount({ planTitle, onCreateWorkout }: WorkoutCountProps) {
  const count = useStore((store) => store.workoutsTotalCount);
  const isKnown = useStore((store) => store.isListKnown || store.workouts.length > 0);
  return (
    <View style={styles.line}>
      <AppText type="small" color="muted" numberOfLines={1} style={styles.count}>
        {isKnown && countOf(count, 'workout')}
        {isKnown && planTitle && ` · plan: ${planTitle}`}
      </AppText>
      <View style={styles.button}>
        <PillButton
          label="＋ New"
          name="New workout"
          look={{ ground: 'transparent', ink: 'accent' }}
          height={size.touch}
          type="actionMedium"
          side={space.l}
          onPress={onCreateWorkout}
        />
      </View>
      <HeaderFade />
    </View>
  );
}

const styles = StyleSheet.create({
  // Above the list, which scrolls under it.
  line: { zIndex: 1, flexDirection: 'row', alignItems: 'center', paddingLeft: space.l },
  count: { flex: 1 },
  // The pill reaches to the screen's edge, its label to the text's.
  button: { flexShrink: 0 },
});
