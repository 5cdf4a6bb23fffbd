import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';

import type { OutboxEntry } from '@/core/queue/records';
import { isGivenUp } from '@/core/queue/rules';
import { useSocialOutbox } from '@/core/queue/state';
import { space } from '@/shell/theme';
import { FailedNotice } from '@/shell/widgets/waiting/FailedNotice';

import { useCoachingStore } from '../store';
import {
  queueExerciseAdd,
  queueExerciseDelete,
  queueExerciseUpdate,
  type AddedExercise,
  type ExerciseTarget,
} from '../sync/exerciseEdits';
import { queueSessionDelete, queueSessionRestart, queueSessionUpdate } from '../sync/sessionEdits';
import { queueSetLog, type LoggedSet } from '../sync/setLogs';

/** What wasn't saved, in words. `session` is "the session with @ana"; on the card of an exercise it goes without saying. */
const edits: Partial<Record<string, (session: string | null, payload: never) => string>> = {
  [queueSessionUpdate.kind]: (session) => `A change to ${session}`,
  [queueSessionRestart.kind]: (session) => `Restarting ${session}`,
  [queueSessionDelete.kind]: (session) => `Deleting ${session}`,
  [queueExerciseAdd.kind]: (session, { name }: AddedExercise) => `Adding ${name} to ${session}`,
  [queueExerciseUpdate.kind]: (session) => `A change to ${session ? `an exercise of ${session}` : 'this exercise'}`,
  [queueExerciseDelete.kind]: (session) => `Removing ${session ? `an exercise from ${session}` : 'this exercise'}`,
  [queueSetLog.kind]: (session, { set }: LoggedSet) => `Set ${set.setNumber}${session ? ` of ${session}` : ''}`,
};

/** Of a deletion nothing is lost. */
const keepLabels: Partial<Record<string, string>> = {
  [queueSessionDelete.kind]: 'Keep session',
  [queueExerciseDelete.kind]: 'Keep exercise',
};

interface RefusedEditsProps {
  /** Without it those of all sessions show. */
  sessionId?: string;
  /** Only what concerns the exercise that goes by these ids. */
  exerciseIds?: readonly string[];
  /** All but what concerns these, which show it themselves. */
  but?: readonly string[];
}

type Target = Partial<ExerciseTarget> & { id?: string };
const sessionIdOf = ({ payload }: OutboxEntry) => (payload as Target).sessionId ?? (payload as Target).id;

/** What a coach did and the server didn't take. */
export function RefusedEdits({ sessionId, exerciseIds, but = [] }: RefusedEditsProps) {
  const entries = useSocialOutbox((store) => store.entries);
  const sessions = useCoachingStore((store) => store.coachSessions);
  const isHere = ({ exerciseId = '' }: Target) =>
    exerciseIds
      ? exerciseId !== '' && exerciseIds.includes(exerciseId)
      : exerciseId === '' || !but.includes(exerciseId);
  const refused = entries.filter(
    (entry) =>
      edits[entry.kind] &&
      isGivenUp(entry) &&
      (sessionId === undefined || sessionIdOf(entry) === sessionId) &&
      isHere(entry.payload as Target),
  );
  // The session isn't what the coach believed.
  const newest = refused.at(-1)?.id;
  useEffect(() => {
    if (newest) void useCoachingStore.getState().loadCoachSessions();
  }, [newest]);

  const nameOf = (entry: OutboxEntry) => {
    const session = sessions.find(({ id }) => id === sessionIdOf(entry));
    return `the session${session ? ` with @${session.clientUsername}` : ''}`;
  };
  if (refused.length === 0) return null;
  return (
    <View style={[styles.notices, exerciseIds && styles.onCard]}>
      {refused.map((entry) => {
        const what = edits[entry.kind]!(exerciseIds ? null : nameOf(entry), entry.payload as never);
        const text = `${what} was not saved.`;
        return <FailedNotice key={entry.id} text={text} entry={entry} keepLabel={keepLabels[entry.kind]} />;
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  notices: { gap: space.s },
  onCard: { marginTop: space.s },
});
