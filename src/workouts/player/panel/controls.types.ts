import type { LayoutChangeEvent, StyleProp, ViewStyle } from 'react-native';

import type { MetricField } from '../records';
import type { WorkoutPlayerControlsModel } from './model';

export interface WorkoutPlayerControlsEvents {
  onToggleCollapsed(): void;
  /** A press on a value that isn't typed into the panel. */
  onMetricPress(field: MetricField): void;
  /** A typed value: with every change, or once it is complete, as the panel can tell. */
  onMetricChange(field: MetricField, text: string): void;
  onPrevious(): void;
  onNext(): void;
}

export interface WorkoutPlayerControlsProps extends WorkoutPlayerControlsEvents {
  model: WorkoutPlayerControlsModel;
  visible: boolean;
  /** From the bottom edge of the screen. */
  bottomOffset: number;
  /** Kept free below the last row. */
  bottomPadding: number;
  style?: StyleProp<ViewStyle>;
  onLayout?(event: LayoutChangeEvent): void;
}
