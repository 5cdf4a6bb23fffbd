import type { ActivityPostCard } from '../feed/records';

/** What the pictures show of a shared run. */
export type SharedRun = Pick<
  ActivityPostCard,
  | 'username'
  | 'runDate'
  | 'runType'
  | 'environment'
  | 'distanceKm'
  | 'durationS'
  | 'paceSPerKm'
  | 'avgHr'
  | 'elevationGainM'
  | 'elevationProfile'
  | 'mapPreview'
  | 'route'
  | 'splits'
  | 'prKinds'
  | 'raceDeltaS'
  | 'raceTargetTimeS'
>;
