import { StyleSheet, View } from 'react-native';

import { Toast } from '@/shell/widgets/Toast';
import { useInsets } from '@/shell/widgets/useInsets';

import { useWorkoutLoggingStore } from '../../logging/store';
import { useStore } from '../../store';
import { usePlayer, usePlayerStore } from '../state';

const DURATION_MS = 5000;

/** Says above the panel what couldn't be saved. */
export function PlayerErrorBar() {
  const player = usePlayerStore();
  const saveError = usePlayer((state) => state.saveError);
  const syncError = useStore((store) => store.workoutSyncError);
  const loggingError = useWorkoutLoggingStore((logging) => logging.error);
  // The dialog of a value says it itself, beside what was typed.
  const isSaidElsewhere = usePlayer((state) => state.dialog?.name === 'metric');
  const panelHeight = usePlayer((state) => (state.areControlsVisible ? state.panelHeight : 0));
  const insets = useInsets();

  const text = saveError ?? syncError ?? loggingError;
  if (!text || isSaidElsewhere) return null;
  const dismiss = () => {
    player.getState().set({ saveError: null });
    useStore.getState().clearWorkoutSyncError();
    useWorkoutLoggingStore.getState().clearError();
  };
  return (
    <View style={[styles.place, { bottom: Math.max(0, panelHeight - insets.bottom) }]}>
      <Toast text={text} durationMs={DURATION_MS} action={{ label: 'Dismiss', onPress: dismiss }} onEnd={dismiss} />
    </View>
  );
}

const styles = StyleSheet.create({ place: { position: 'absolute', left: 0, right: 0, pointerEvents: 'box-none' } });
