/*
 * Turns the sessions it is given into cards and wires up their buttons. Going live pushes a route,
 * whatever needs a sheet is handed to the parent through onOpen, and the remaining changes go
 * straight to the coaching store.
 */
import { useRouter } from 'expo-router';

import { appAlert } from '@/shell/dialog/appAlert';

import type { CoachingSession } from '../../sessionRecords';
import { useCoachingStore } from '../../store';
import { isAhead } from '../sessionStatuses';
import type { OpenSheet } from './ScheduleSheets';
import { SessionCard } from './SessionCard';

export interface DaySessionsProps {
  sessions: readonly CoachingSession[];
  onOpen(sheet: OpenSheet): void;
}

const askToDelete = (sessionId: string) =>
  appAlert('Delete session?', 'This cannot be undone.', [
    { text: 'Cancel', style: 'cancel' },
    {
      text: 'Delete',
      style: 'destructive',
      // Runs only once the coach confirms; "Cancel" has no handler, so the session stays.
      onPress: () => void useCoachingStore.getState().deleteSession(sessionId),
    },
  ]);

/** The cards of a day, and what their buttons do. */
export function DaySessions({ sessions, onOpen }: DaySessionsProps) {
  const router = useRouter();
  const { updateSession, removeSessionExercise } = useCoachingStore.getState();
  // A live session wins even when an upcoming one stands before it; without one, the first
  // upcoming session is taken, so the order of the list matters. From completed, upcoming, live it
  // is the third. With nothing ahead this is undefined and no card is marked.
  const next = sessions.find(({ status }) => status === 'live') ?? sessions.find(isAhead);
  return sessions.map((session) => {
    const { id } = session;
    return (
      <SessionCard
        key={id}
        session={session}
        isNext={session === next}
        onGoLive={() => router.push({ pathname: '/coaching/[id]/live', params: { id } })}
        onEdit={() => onOpen({ kind: 'form', session })}
        onStatusChange={(status) => void updateSession(id, { status })}
        onDelete={() => askToDelete(id)}
        onAddExercise={() => onOpen({ kind: 'picker', sessionId: id })}
        onEditExercise={(exercise) => onOpen({ kind: 'exercise', sessionId: id, exercise })}
        onRemoveExercise={(exerciseId) => void removeSessionExercise(id, exerciseId)}
      />
    );
  });
}
