/*
 * The props that the animated panel and its browser counterpart share, so that either fits the
 * same caller.
 */
import type { ReactNode } from 'react';
import type { LayoutChangeEvent, StyleProp, ViewStyle } from 'react-native';

import type { PanelPlace } from './panelPlace';

export interface SlidingPanelProps {
  /** The panel moves here when it changes. */
  place: PanelPlace;
  /**
   * When false the panel stays mounted but takes no touches.
   */
  visible: boolean;
  style?: StyleProp<ViewStyle>;
  onLayout?(event: LayoutChangeEvent): void;
  children: ReactNode;
}
