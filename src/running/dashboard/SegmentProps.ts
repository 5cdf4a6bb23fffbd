import type { Run } from '../records';
import type { RunFilter } from './history/HistoryFilter';

/** A segment reads the running store itself, and scrolls by itself with the dashboard's pull to refresh. */
export interface SegmentProps {
  refreshing: boolean;
  onRefresh(): void;
}

export interface HistorySegmentProps extends SegmentProps {
  /** Opens the share sheet for the run. */
  onShare(run: Run): void;
  filter: RunFilter;
  onFilter(filter: RunFilter): void;
}
