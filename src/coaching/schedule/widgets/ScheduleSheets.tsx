import { useSaving } from '@/shell/useSaving';

import type { CoachingSession, SessionExercise } from '../../sessionRecords';
import { useCoachingStore } from '../../store';
import { ExercisePicker } from '../../widgets/ExercisePicker';
import { SessionForm } from '../booking/SessionForm';
import { ExerciseEditModal } from './ExerciseEditModal';

/** What lies over the schedule. The form without a session books a new one. */
export type OpenSheet =
  | { kind: 'form'; session?: CoachingSession }
  | { kind: 'picker'; sessionId: string }
  | { kind: 'exercise'; sessionId: string; exercise: SessionExercise };

export interface ScheduleSheetsProps {
  sheet: OpenSheet;
  onClose(): void;
}

export function ScheduleSheets({ sheet, onClose }: ScheduleSheetsProps) {
  switch (sheet.kind) {
    case 'form':
      return <BookingSheet session={sheet.session} onClose={onClose} />;
    case 'picker':
      return <AddExercise sessionId={sheet.sessionId} onClose={onClose} />;
    case 'exercise':
      return (
        <ExerciseEditModal
          exercise={sheet.exercise}
          onClose={onClose}
          onSave={(exerciseId, changes) =>
            useCoachingStore.getState().updateSessionExercise(sheet.sessionId, exerciseId, changes)
          }
        />
      );
  }
}

function BookingSheet(form: { session?: CoachingSession; onClose(): void }) {
  const links = useCoachingStore((store) => store.clients);
  const isKnown = useCoachingStore((store) => store.known.clients);
  const { createSession, updateSession } = useCoachingStore.getState();
  const clients = links.filter(({ status }) => status === 'active').map(({ client }) => client);
  return (
    <SessionForm {...form} clients={isKnown ? clients : undefined} onCreate={createSession} onUpdate={updateSession} />
  );
}

function AddExercise({ sessionId, onClose }: { sessionId: string; onClose(): void }) {
  const { save } = useSaving();
  return (
    <ExercisePicker
      visible
      onClose={onClose}
      onSelect={({ id }) =>
        void save(async () => {
          await useCoachingStore.getState().addSessionExercise(sessionId, { exercise: id });
          onClose();
        }, 'Could not add exercise.')
      }
    />
  );
}
