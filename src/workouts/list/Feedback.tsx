import { Toast } from '@/shell/widgets/layers/Toast';

import { useRefusedChange } from '../logging/refusedSets';
import { useStore } from '../store';

export interface FeedbackNote {
  text: string;
  /** When it was said, in epoch milliseconds: a text that is said again stays as long once more. */
  saidAt: number;
}

/** What the list has to tell. That an edit was taken back stays longer, and replaces what was said of it before. */
export function Feedback({ note, onNoteEnd }: { note: FeedbackNote | null; onNoteEnd(): void }) {
  const syncError = useStore((store) => store.workoutSyncError);
  const clearSyncError = useStore((store) => store.clearWorkoutSyncError);
  const refused = useRefusedChange();
  const text = syncError ?? refused.text;
  if (text) {
    const dismiss = () => {
      if (syncError) clearSyncError();
      else refused.dismiss();
      onNoteEnd();
    };
    return <Toast text={text} durationMs={5000} action={{ label: 'Dismiss', onPress: dismiss }} onEnd={dismiss} />;
  }
  return note && <Toast key={note.saidAt} text={note.text} onEnd={onNoteEnd} />;
}
