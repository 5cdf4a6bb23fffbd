/*
 * Draws the one dialog that the player's state names, or nothing when it names none. The open
 * dialog is a value in the store, so setting `dialog` is what opens one, and this component keeps
 * no state of its own. The dialogs for a value and for the notes are told the key of their entry,
 * while the history finds the current exercise by itself.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { CenterCard } from '@/shell/widgets/layers/CenterCard';
import { Spinner } from '@/shell/widgets/Spinner';

import { WorkoutComplete } from '../../logging/WorkoutComplete';
import { usePlayer, usePlayerStore } from '../state';
import { HistoryDialog } from './HistoryDialog';
import { leavePlayer } from './leavePlayer';
import { MetricDialog } from './MetricDialog';
import { NotesDialog } from './NotesDialog';

/** The dialogs of a value, the notes and the history, and the celebration. */
export function EditDialogs() {
  const player = usePlayerStore();
  const dialog = usePlayer((state) => state.dialog);
  // Only `dialog` is subscribed to here. These two are read as they stand at this render, so a
  // later change of the entries alone doesn't redraw the count in the celebration.
  const { closeDialog, entries } = player.getState();
  switch (dialog?.name) {
    case 'metric':
      return <MetricDialog entryKey={dialog.key} field={dialog.field} onClose={closeDialog} />;
    case 'notes':
      return <NotesDialog entryKey={dialog.key} onClose={closeDialog} />;
    case 'history':
      return <HistoryDialog onClose={closeDialog} />;
    case 'finishing':
      return (
        <CenterCard label="Completing the workout" scrim="scrim" onClose={closeDialog}>
          <View role="status" accessibilityLiveRegion="polite" style={styles.finishing}>
            <Spinner />
            <AppText>Completing the workout…</AppText>
          </View>
        </CenterCard>
      );
    case 'finished':
      return (
        // The celebration covers the player until that is gone.
        <WorkoutComplete exerciseCount={entries.length} onDone={() => void leavePlayer(player)} />
      );
    default:
      return null;
  }
}

const styles = StyleSheet.create({
  finishing: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.m, padding: space.s },
});
