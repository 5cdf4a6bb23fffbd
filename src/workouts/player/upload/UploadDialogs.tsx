/*
 * Draws the step of a video upload that the player's `dialog` state names: a choice between
 * uploading and picking another exercise, or the upload itself, as progress or as an error with
 * another try. `useEntryUpload` does the work and moves that dialog on, while this component only
 * turns the two into a view, or into nothing.
 */
import { UploadDialog } from '@/exercises/widgets/UploadDialog';
import { ErrorBox } from '@/shell/form/ErrorBox';
import { DialogCard } from '@/shell/widgets/layers/DialogCard';

import { SaveButtons } from '../../widgets/SaveButtons';
import { useCurrentExercise } from '../currentExercise';
import { openExercisePicker } from '../picker';
import { usePlayer, usePlayerStore } from '../state';
import { ChoiceDialog } from '../../widgets/ChoiceDialog';
import { useEntryUpload } from './useEntryUpload';

/** "No video yet" and the upload's progress. */
export function UploadDialogs() {
  const player = usePlayerStore();
  const { closeDialog } = player.getState();
  const dialog = usePlayer((state) => state.dialog);
  const current = useCurrentExercise();
  // Called above the returns, so the picked video and its progress outlast the change from the
  // first dialog to the second.
  const { progress, status, problem, start, retry } = useEntryUpload();
  if (dialog?.name === 'noVideo') {
    return (
      <ChoiceDialog
        title="No video yet"
        text="Choose how to continue for this exercise."
        onClose={closeDialog}
        choices={[
          { label: 'Upload Video', onPress: () => void start(dialog.key) },
          { label: 'Open Exercise Picker', onPress: () => openExercisePicker(player, current, true) },
        ]}
      />
    );
  }
  if (dialog?.name !== 'upload') return null;
  // Both views belong to the same dialog. `retry` empties `problem` first, which brings the
  // progress back.
  if (!problem) return <UploadDialog progress={progress} status={status} />;
  return (
    <DialogCard title="Video not uploaded" isChanged onClose={closeDialog}>
      <ErrorBox message={problem} />
      <SaveButtons label="Try again" onCancel={closeDialog} onSave={() => void retry()} />
    </DialogCard>
  );
}
