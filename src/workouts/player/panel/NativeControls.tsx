/*
 * Wraps a native view of the panel so that it takes the same props as the drawn one. Data goes in
 * as one JSON string, made again only when the model or the bottom padding changes. Events come
 * back with a payload, which is unwrapped and checked before the player's callbacks hear of it.
 * The place on the screen is left to `SlidingPanel`, so a move needs no new payload.
 */
import { memo, useMemo, type ComponentType } from 'react';
import { StyleSheet, type StyleProp, type ViewStyle } from 'react-native';

import { withPayload } from '@/native/videoView/eventPayload';
import type { VideoEvent } from '@/native/videoView/types';

import type { MetricField } from '../records';
import type { WorkoutPlayerControlsProps } from './controls.types';
import { workoutPlayerControlsNativePayload } from './model';
import { panelPlace } from './panelPlace';
import { SlidingPanel } from './SlidingPanel';

/**
 * Both parts are optional, since a view may leave them out; the handlers below deal with that.
 */
type MetricEvent = VideoEvent<{ field?: MetricField; value?: string | number | null }>;

/** What a native view of the panel takes and tells. */
export interface NativeControlsViewProps {
  /** A `WorkoutPlayerControlsPayload`. */
  payloadJson: string;
  style?: StyleProp<ViewStyle>;
  onToggleCollapsed(): void;
  onMetricPress?(event: MetricEvent): void;
  /** A value that was typed to its end. */
  onMetricCommit?(event: MetricEvent): void;
  onPrevious(): void;
  onNext(): void;
}

/**
 * Call it once for a view, outside of rendering: each call makes a new component type, which React
 * would mount from scratch.
 */
export function createNativeWorkoutPlayerControls(NativeView: ComponentType<NativeControlsViewProps>) {
  return memo(function NativeWorkoutPlayerControls(props: WorkoutPlayerControlsProps) {
    const { model, visible, bottomPadding, style, onLayout, onMetricPress, onMetricChange } = props;
    const payloadJson = useMemo(() => workoutPlayerControlsNativePayload(model, bottomPadding), [model, bottomPadding]);
    // An event without a field is dropped. A missing or null value becomes an empty text and a
    // number becomes its text, so 9 is told as "9".
    return (
      <SlidingPanel place={panelPlace(props)} visible={visible} style={style} onLayout={onLayout}>
        <NativeView
          payloadJson={payloadJson}
          style={styles.view}
          onToggleCollapsed={props.onToggleCollapsed}
          onMetricPress={withPayload(({ field }) => field && onMetricPress(field))}
          onMetricCommit={withPayload(({ field, value }) => field && onMetricChange(field, String(value ?? '')))}
          onPrevious={props.onPrevious}
          onNext={props.onNext}
        />
      </SlidingPanel>
    );
  });
}

const styles = StyleSheet.create({ view: { flex: 1 } });
