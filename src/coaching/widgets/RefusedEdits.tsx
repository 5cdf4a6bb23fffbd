import { useEffect } from 'react';

import type { OutboxEntry } from '@/core/queue/records';
import { useFailedActions } from '@/core/queue/state';
import { FailedNotice } from '@/shell/widgets/waiting/FailedNotice';

import { useCoachingStore } from '../store';
import { queueExerciseDelete, queueExerciseUpdate, queueSessionDelete, queueSessionUpdate } from '../sync/sessionEdits';

const edits = [
  { kind: queueSessionUpdate.kind, notDone: 'A change to the session' },
  { kind: queueSessionDelete.kind, notDone: 'Deleting the session' },
  { kind: queueExerciseUpdate.kind, notDone: 'A change to an exercise of the session' },
  { kind: queueExerciseDelete.kind, notDone: 'Removing an exercise from the session' },
];

/** What a coach did and the server didn't take: to one session, or to any. */
export const RefusedEdits = ({ sessionId }: { sessionId?: string }) =>
  edits.map((edit) => <RefusedOfKind key={edit.kind} {...edit} sessionId={sessionId} />);

function RefusedOfKind({ kind, notDone, sessionId }: (typeof edits)[number] & { sessionId?: string }) {
  const refused = useFailedActions(kind).filter((entry) => sessionId === undefined || sessionIdOf(entry) === sessionId);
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
