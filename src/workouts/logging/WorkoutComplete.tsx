import { CelebrationOverlay } from '@/shell/celebration/CelebrationOverlay';

interface WorkoutCompleteProps {
  exerciseCount: number;
  onDone(): void;
}

/** Celebrates a workout that was trained to its end. */
export const WorkoutComplete = ({ exerciseCount, onDone }: WorkoutCompleteProps) => (
  <CelebrationOverlay
    visible
    icon="check-circle"
    title="Workout complete!"
    subtitle="Logged and in the books — nice work."
    rows={[{ label: 'Exercises', value: exerciseCount, icon: 'dumbbell' }]}
    ctaLabel="Done"
    onDone={onDone}
  />
);
