import { appAlert } from '@/shell/dialog/appAlert';

/** The recording lies on this phone only, and nobody does a set again for a stray tap. */
export const askToCancel = (name: string, cancel: () => unknown): void =>
  appAlert(`Cancel “${name}”?`, 'Its recording is deleted with it.', [
    { text: 'Keep it', style: 'cancel' },
    { text: 'Cancel upload', style: 'destructive', onPress: () => void cancel() },
  ]);
