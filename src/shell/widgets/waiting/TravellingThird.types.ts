import type { StyleProp, ViewStyle } from 'react-native';

export interface TravellingThirdProps {
  style?: StyleProp<ViewStyle>;
}

/** Where a third of the track begins, in per cent of the track: it comes in at one end and leaves at the other. */
export const travel = { from: -33, to: 100, restsAt: 33, durationMs: 1300 } as const;
