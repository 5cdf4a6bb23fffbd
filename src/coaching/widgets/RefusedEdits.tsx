import { useEffect } from 'react';

import type { OutboxEntry } from '@/core/queue/records';
import { useFailedActions } from '@/core/queue/state';
import { FailedNotice } from '@/shell/widgets/FailedNotice';

import { useCoachingStore } from '../store';
import { queueExerciseDelete, queueExerciseUpdate, queueSessionDelete, queueSessionUpdate } from '../sync/sessionEdits';

const edits = [
  { kind: queueSessionUpdate.kind, notDone: 'A change to the session' },
  { kind: queueSessionDelete.kind, notDone: 'Deleting the session' },
  { kind: queueExerciseUpdate.kind, notDone: 'A change to an exercise of the session' },
  { kind: queueExerciseDelete.kind, notDone: 'Removing an exercise from the session' },
];

/** What a coach did to a session and the server didn't take. */
export const RefusedEdits = () => edits.map((edit) => <RefusedOfKind key={edit.kind} {...edit} />);

function RefusedOfKind({ kind, notDone }: (typeof edits)[number]) {
  const refused = useFailedActions(kind);
  const sessions = useCoachingStore((store) => store.coachSessions);
  // The session isn't what the coach believed.
  const newest = refused.at(-1)?.id;
  useEffect(() => {
    if (newest) void useCoachingStore.getState().loadCoachSessions();
  }, [newest]);

  return refused.map((entry) => {
    const session = sessions.find(({ id }) => id === sessionIdOf(entry));
    const whose = session ? ` with @${session.clientUsername}` : '';
    return <FailedNotice key={entry.id} text={`${notDone}${whose} was not saved.`} entry={entry} />;
  });
}

function sessionIdOf({ payload }: OutboxEntry): string | undefined {
  const { id, sessionId } = payload as { id?: string; sessionId?: string };
  return sessionId ?? id;
}
