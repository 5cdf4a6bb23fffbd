import { appAlert } from '@/shell/dialog/appAlert';

import { isKeptCopy } from '../camera/keptVideo';
import type { NewExerciseUpload } from './records';

/** A recording lies on this phone only, and nobody does a set again for a stray tap. */
export const askToCancel = ({ name, sourceUri }: NewExerciseUpload, cancel: () => unknown): void =>
  appAlert(
    `Cancel “${name}”?`,
    isKeptCopy(sourceUri) ? 'The video stays among those of your phone.' : 'Its recording is deleted with it.',
    [
      { text: 'Keep it', style: 'cancel' },
      { text: 'Cancel upload', style: 'destructive', onPress: () => void cancel() },
    ],
  );
