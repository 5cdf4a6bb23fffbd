import { Toast } from '@/shell/widgets/Toast';

import { useStore } from '../store';

/** A new object for each time it is said. */
export interface FeedbackNote {
  text: string;
}

/** What the list has to tell. An edit that was taken back goes before everything else, and stays longer. */
export function Feedback({ note, onNoteEnd }: { note: FeedbackNote | null; onNoteEnd(): void }) {
  const syncError = useStore((store) => store.workoutSyncError);
  const clearSyncError = useStore((store) => store.clearWorkoutSyncError);
  if (syncError) {
    return (
      <Toast
        text={syncError}
        durationMs={5000}
        action={{ label: 'Dismiss', onPress: clearSyncError }}
        onEnd={clearSyncError}
      />
    );
  }
  return note && <Toast text={note.text} onEnd={onNoteEnd} />;
}
