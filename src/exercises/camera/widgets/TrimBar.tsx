/*
 * Draws a range of time as a bar with two markers and turns touches, keys and screen reader
 * actions into new times. It never changes the range itself: it reports a time through its
 * callbacks and shows what the parent hands back. The measured width is its only state, needed to
 * turn a finger's position into a time; the way from time to place uses percentages instead.
 */
import { useState, type KeyboardEvent } from 'react';
import { StyleSheet, View, type GestureResponderEvent } from 'react-native';

import { color, radius, size } from '@/shell/theme';

import { clipTime } from '../clipTime';
import { timeAt, type Marker, type TrimRange } from '../trimRange';

export interface TrimBarProps {
  /**
   * In milliseconds, like the times in the callbacks. The sliders' values are given in seconds.
   */
  range: TrimRange;
  /** The marker under the finger. */
  held: Marker | null;
  /**
   * A touch calls this once, then `onDrag` for each move, and `onRelease` at the end, even if the
   * touch is taken away by the system.
   */
  onGrab(time: number): void;
  onDrag(time: number): void;
  onRelease(): void;
  /** A marker was moved from the keyboard, or by a screen reader. */
  onStep(marker: Marker, time: number): void;
}

/** The whole length of the recording, with the chosen part between two markers. */
export function TrimBar({ range, held, onGrab, onDrag, onRelease, onStep }: TrimBarProps) {
  const [width, setWidth] = useState(0);
  const { duration, start, end } = range;
  // The touch area begins one HANDLE before the drawing, so a touch at 116 lies 100 into the
  // drawing, and one in the left padding comes out negative.
  const timeUnder = ({ nativeEvent }: GestureResponderEvent) => timeAt(nativeEvent.locationX - HANDLE, width, duration);
  // With a duration of 8000, a part from 2000 to 6000 gets `left` 25% and `width` 50%. Without a
  // duration everything stands at 0%, which avoids a division by zero.
  const place = (time: number) => `${duration > 0 ? (100 * time) / duration : 0}%` as const;
  return (
    <View
      onStartShouldSetResponder={() => true}
      onResponderTerminationRequest={() => false}
      onResponderGrant={(event) => onGrab(timeUnder(event))}
      onResponderMove={(event) => onDrag(timeUnder(event))}
      onResponderRelease={onRelease}
      onResponderTerminate={onRelease}
      style={styles.bar}
    >
      {/* Touches are then measured from the bar's edge, not from a marker's. */}
      <View onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)} style={styles.drawing}>
        <View style={[styles.chosen, { left: place(start), width: place(end - start) }]} />
        {(['start', 'end'] as const).map((marker) => (
          <Handle
            key={marker}
            label={labels[marker]}
            time={range[marker]}
            duration={duration}
            isHeld={held === marker}
            left={place(range[marker])}
            onStep={(time) => onStep(marker, time)}
          />
        ))}
      </View>
    </View>
  );
}

const labels = { start: 'Start of the clip', end: 'End of the clip' };
const STEP_MS = 100;

interface HandleProps {
  label: string;
  time: number;
  duration: number;
  isHeld: boolean;
  left: `${number}%`;
  onStep(time: number): void;
}

/**
 * Nothing here keeps a step within the recording: at 0, the left arrow asks for -100. What becomes
 * of that is up to `onStep`.
 */
function Handle({ label, time, duration, isHeld, left, onStep }: HandleProps) {
  // Each press counts from the `time` last handed in, so presses add up only as the parent passes
  // the moved marker back: 3000, 3100, 3200.
  const keys = {
    onKeyDown({ key }: KeyboardEvent) {
      if (key === 'ArrowLeft') onStep(time - STEP_MS);
      if (key === 'ArrowRight') onStep(time + STEP_MS);
    },
  };
  return (
    <View
      {...keys}
      role="slider"
      tabIndex={0}
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={duration / 1000}
      aria-valuenow={time / 1000}
      aria-valuetext={clipTime(time / 1000)}
      accessibilityActions={[{ name: 'decrement' }, { name: 'increment' }]}
      onAccessibilityAction={({ nativeEvent }) =>
        onStep(time + (nativeEvent.actionName === 'increment' ? STEP_MS : -STEP_MS))
      }
      style={[styles.handle, isHeld && styles.held, { left }]}
    >
      <View style={styles.grip} />
    </View>
  );
}

/**
 * Width of a marker and also the padding of the bar, whose negative margin makes up for it, so the
 * drawing keeps the parent's width. Moved left by half, a marker at 0% reaches from -8 to 8, well
 * within the padding.
 */
const HANDLE = 16;

/**
 * In a browser, `touchAction` keeps a drag from scrolling the page and `userSelect` keeps it from
 * selecting text.
 */
const styles = StyleSheet.create({
  // A marker at the end of the bar stands half beside it, and is taken hold of there too.
  bar: {
    height: size.field,
    marginHorizontal: -HANDLE,
    paddingHorizontal: HANDLE,
    cursor: 'pointer',
    touchAction: 'none',
    userSelect: 'none',
  },
  drawing: { flex: 1, borderRadius: radius.field, backgroundColor: color.raised, pointerEvents: 'none' },
  chosen: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    borderWidth: 2,
    borderColor: color.accent,
    borderRadius: radius.field,
    backgroundColor: color.accentGround,
  },
  handle: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    width: HANDLE,
    marginLeft: -HANDLE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.tag,
    backgroundColor: color.accent,
  },
  held: { backgroundColor: color.text },
  grip: { width: 2, height: 20, borderRadius: radius.mark, backgroundColor: color.onAccent },
});
