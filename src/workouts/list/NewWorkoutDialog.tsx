import { useRouter } from 'expo-router';

import { logFailure } from '@/core/logFailure';
import { appAlert } from '@/shell/dialog/appAlert';

import { useStore } from '../store';
import { ChoiceDialog } from '../widgets/ChoiceDialog';
import { failureText } from './failureText';
import { nextWorkoutTitle } from './titles';

interface NewWorkoutDialogProps {
  onClose(): void;
  /** The list has a new workout at its top. */
  onCreated?(): void;
}

/** The two ways to a new workout. */
export function NewWorkoutDialog({ onClose, onCreated }: NewWorkoutDialogProps) {
  const router = useRouter();
  const createBlank = () => {
    const { workouts, createBlankWorkout } = useStore.getState();
    createBlankWorkout(nextWorkoutTitle(workouts)).catch((error: unknown) => {
      logFailure('Failed to create blank workout', error);
      appAlert('Error', failureText('Failed to create blank workout', error));
    });
    onCreated?.();
  };
  return (
    <ChoiceDialog
      title="New Workout"
      text="How do you want to create the workout?"
      onClose={onClose}
      choices={[
        { label: 'Blank Workout', onPress: createBlank },
        { label: 'Exercise Picker', onPress: () => router.push('/workouts/new') },
      ]}
    />
  );
}
