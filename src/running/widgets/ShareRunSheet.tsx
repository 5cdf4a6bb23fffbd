import type { ShareRunOptions } from '../sharing';

export interface ShareRunSheetProps {
  visible: boolean;
  distanceKm: number;
  durationS: number;
  /** Offers the switch for the map. */
  hasRoute: boolean;
  posting: boolean;
  onPost(options: ShareRunOptions): void;
  onSkip(): void;
  isWalk?: boolean;
}

export function ShareRunSheet(_: ShareRunSheetProps) {
  return null;
}
