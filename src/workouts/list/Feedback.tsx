import { Toast } from '@/shell/widgets/layers/Toast';

import { useStore } from '../store';

export interface FeedbackNote {
  text: string;
  /** In epoch milliseconds: the same text can be said again, and stays as long once more. */
  saidAt: number;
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
  return note && <Toast key={note.saidAt} text={note.text} onEnd={onNoteEnd} />;
}
