import { Unknown as UnknownYet } from '@/shell/widgets/waiting/Unknown';

import type { RunningPart } from '../known';
import { useRunningStore } from '../store';

interface UnknownProps {
  part: RunningPart;
  /** The heights of what is to come. */
  heights: readonly number[];
  onRetry(): void;
}

const names: Record<RunningPart, string> = {
  runs: 'Your runs',
  summary: 'Your statistics',
  plan: 'Your plan',
  shoes: 'Your shoes',
};

/** Stands where nobody knows yet whether there is something. */
export function Unknown({ part, ...rest }: UnknownProps) {
  const hasFailed = useRunningStore((store) => store.failed[part]);
  return <UnknownYet {...rest} what={names[part]} hasFailed={hasFailed} />;
}
