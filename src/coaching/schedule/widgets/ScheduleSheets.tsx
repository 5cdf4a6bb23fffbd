/*
 * Shows the one sheet that is open over the schedule, picked by the `kind` of an OpenSheet, and
 * connects it to the coaching store. The parent owns which sheet is open, so closing is always its
 * onClose. Bookings also report back through onSaved, once the store's promise has resolved.
 */
import type { LocalDate } from '@/core/localDate';

import type { CoachingSession, SessionExercise } from '../../sessionRecords';
import { useCoachingStore } from '../../store';
import { ExercisePicker } from '../../widgets/ExercisePicker';
import { SessionForm } from '../booking/SessionForm';
import { ExerciseEditModal } from './ExerciseEditModal';

/** What lies over the schedule. The form without a session books a new one. */
export type OpenSheet =
  | { kind: 'form'; session?: CoachingSession; day?: LocalDate }
  | { kind: 'picker'; sessionId: string }
  | { kind: 'exercise'; sessionId: string; exercise: SessionExercise };

export interface ScheduleSheetsProps {
  sheet: OpenSheet;
  /** A session is kept, a new one or another one that may have moved. */
  onSaved(scheduledAt: string, what: 'Booked for' | 'Moved to'): void;
  onClose(): void;
}

export function ScheduleSheets({ sheet, onSaved, onClose }: ScheduleSheetsProps) {
  switch (sheet.kind) {
    case 'form':
      return <BookingSheet session={sheet.session} day={sheet.day} onSaved={onSaved} onClose={onClose} />;
    case 'picker':
      return (
        <ExercisePicker
          visible
          onClose={onClose}
          onSelect={(exercise) => {
            // The picker closes at once and doesn't wait for the exercise to be added.
            onClose();
            void useCoachingStore.getState().addSessionExercise(sheet.sessionId, exercise);
          }}
        />
      );
    // Here the store's promise is returned, unlike in the picker: the modal waits for it and
    // closes only when it resolves.
    case 'exercise':
      return (
        <ExerciseEditModal
          sessionId={sheet.sessionId}
          exercise={sheet.exercise}
          onClose={onClose}
          onSave={(exerciseId, changes) =>
            useCoachingStore.getState().updateSessionExercise(sheet.sessionId, exerciseId, changes)
          }
        />
      );
  }
}

interface BookingSheetProps extends Pick<ScheduleSheetsProps, 'onSaved' | 'onClose'> {
  session?: CoachingSession;
  day?: LocalDate;
}

function BookingSheet({ onSaved, ...form }: BookingSheetProps) {
  const links = useCoachingStore((store) => store.clients);
  // Tells a list that isn't known yet from one that is empty: the form gets undefined for the
  // first and [] for the second.
  const isKnown = useCoachingStore((store) => store.known.clients);
  const { createSession, updateSession } = useCoachingStore.getState();
  // Only clients with an active link can be picked for a session.
  const clients = links.filter(({ status }) => status === 'active').map(({ client }) => client);
  return (
    <SessionForm
      {...form}
      clients={isKnown ? clients : undefined}
      onCreate={async (session) => {
        // If this rejects, onSaved isn't called and the error goes on to the form.
        await createSession(session);
        onSaved(session.scheduledAt, 'Booked for');
      }}
      onUpdate={async (sessionId, changes) => {
        await updateSession(sessionId, changes);
        // Changes that leave the time alone, such as new notes, carry no scheduledAt and so
        // announce no move.
        if (changes.scheduledAt) onSaved(changes.scheduledAt, 'Moved to');
      }}
    />
  );
}
