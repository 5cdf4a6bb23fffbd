import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

import type { Ink } from '../widgets/look/ink';

export interface RefreshControlProps {
  /** Loads afresh. The control shows that it works until the promise has settled. */
  onRefresh(): void | Promise<unknown>;
  /** For loads that are not awaited here, or that start elsewhere too. */
  refreshing?: boolean;
  enabled?: boolean;
  /** How far below the scroller's top the sign comes to rest, where something floats over the top. */
  progressViewOffset?: number;
  tintColor?: Ink;
  /** Both come from the scroller that it is given to as `refreshControl`. */
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}
