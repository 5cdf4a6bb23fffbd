import { cacheKeyForRequest, CACHE_TTL } from '@/core/cache/jsonCache';
import { changeKept } from '@/core/cache/readThrough';
import { onActionDone } from '@/core/queue/state';

import { NOTES_PATH, queueNote, queueNoteDelete } from './actions';
import { notesFromAnswer } from './records';
import { useNotesStore } from './store';

// What was saved or deleted is so after a start without reception as well. Other devices may have written meanwhile.
onActionDone((entry, answer) => {
  const action = [queueNote, queueNoteDelete].find(({ kind }) => kind === entry.kind);
  if (!action) return;
  const withDone = (kept: unknown) =>
    action.reconcile(notesFromAnswer(kept), answer as never, entry.payload as never, entry as never);
  void changeKept(cacheKeyForRequest(NOTES_PATH), withDone, CACHE_TTL.long).then(() =>
    useNotesStore.getState().loadNotes(),
  );
});
