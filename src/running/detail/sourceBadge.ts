/*
 * Picks icon and label for the origin of a run.
 */
import type { IconName } from '@/shell/widgets/Icon';

import type { Run } from '../records';

interface SourceBadge {
  icon: IconName;
  label: string;
}

/** Where a run came from. It may also carry a record of the runner's watch. */
export function sourceBadge({ environment, source, externalId }: Run): SourceBadge {
  const isMerged = externalId !== '';
  const badge = (icon: IconName, label: string): SourceBadge =>
    isMerged ? { icon: 'merge', label: `${label} + Watch` } : { icon, label };
  // Asked before the source, so a treadmill run that came from the watch reads "Treadmill + Watch"
  // and not just "Watch".
  if (environment === 'treadmill') return badge('run-fast', 'Treadmill');
  // Bypasses `badge`, which would make it "Watch + Watch".
  if (source === 'health') return { icon: 'watch', label: 'Watch' };
  if (source === 'gps') return badge('map-marker-path', 'GPS');
  if (source === 'gpx') return { icon: 'file-import-outline', label: 'GPX import' };
  return badge('pencil-outline', 'Manual');
}
