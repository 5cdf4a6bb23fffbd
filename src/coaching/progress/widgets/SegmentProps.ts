import type { KnownProgress } from '../store';

export interface SegmentProps {
  progress: KnownProgress;
  /** Missing for the viewer's own. */
  clientId: number | undefined;
  onRetry(): void;
}
