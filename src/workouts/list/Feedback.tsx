import { Toast } from '@/shell/widgets/Toast';

import { useStore } from '../store';

/** A new object for each time it is said. */
export interface FeedbackNote {
  text: string;
}

/** What the list has to tell. That an edit was taken back stays longer, and replaces what was said of it before. */
export function Feedback({ note, onNoteEnd }: { note: FeedbackNote | null; onNoteEnd(): void }) {
  const syncError = useStore((store) => store.workoutSyncError);
  const clearSyncError = useStore((store) => store.clearWorkoutSyncError);
  if (syncError) {
    const dismiss = () => {
      clearSyncError();
      onNoteEnd();
    };
    return <Toast text={syncError} durationMs={5000} action={{ label: 'Dismiss', onPress: dismiss }} onEnd={dismiss} />;
  }
  return note && <Toast text={note.text} onEnd={onNoteEnd} />;
}
