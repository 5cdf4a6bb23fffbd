/*
 * Shows one failure at a time as a toast, gathered from the workout store, the logging store and
 * the refused changes of today's sets. It sits just above the panel and follows its height.
 */
import { StyleSheet, View } from 'react-native';

import { Toast } from '@/shell/widgets/layers/Toast';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { useRefusedChange } from '../../logging/refusedSets';
import { useWorkoutLoggingStore } from '../../logging/store';
import { useStore } from '../../store';
import { usePlayer } from '../state';

const DURATION_MS = 5000;

/** Says above the panel what couldn't be saved. */
export function PlayerErrorBar() {
  const syncError = useStore((store) => store.workoutSyncError);
  const loggingError = useWorkoutLoggingStore((logging) => logging.error);
  const refused = useRefusedChange();
  const panelHeight = usePlayer((state) => (state.areControlsVisible ? state.panelHeight : 0));
  const insets = useInsets();

  // The first of the three that is set wins. Dismissing, or the end of the toast's time, clears
  // all three together.
  const text = syncError ?? loggingError ?? refused.text;
  if (!text) return null;
  const dismiss = () => {
    useStore.getState().clearWorkoutSyncError();
    useWorkoutLoggingStore.getState().clearError();
    refused.dismiss();
  };
  // The inset is taken off the panel's height: 300 with an inset of 34 gives 266. With the
  // controls hidden the height counts as 0, and the maximum keeps the result from becoming -34.
  return (
    <View style={[styles.place, { bottom: Math.max(0, panelHeight - insets.bottom) }]}>
      <Toast text={text} durationMs={DURATION_MS} action={{ label: 'Dismiss', onPress: dismiss }} onEnd={dismiss} />
    </View>
  );
}

const styles = StyleSheet.create({ place: { position: 'absolute', left: 0, right: 0, pointerEvents: 'box-none' } });
