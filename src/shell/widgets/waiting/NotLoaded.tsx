import { useIsOnline } from '@/core/connectivity';
import { EmptyState } from '../EmptyState';

export interface NotLoadedProps {
  /** As the beginning of a sentence: "This profile". */
  what: string;
  onRetry(): void;
}

/** Stands where nobody has answered yet: whether there is something isn't known. */
export function NotLoaded({ what, onRetry }: NotLoadedProps) {
  const isOnline = useIsOnline();
  return (
    <EmptyState
      icon="cloud-off-outline"
      title={`${what} can't be loaded`}
      message={isOnline ? undefined : 'Loads by itself as soon as you are online again.'}
      actions={[{ label: 'Try again', onPress: onRetry }]}
    />
  );
}
