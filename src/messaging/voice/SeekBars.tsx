import { useState, type KeyboardEvent } from 'react';
import { StyleSheet, View, type GestureResponderEvent } from 'react-native';

import { Touchable } from '@/shell/widgets/Touchable';

import { LevelBars } from './LevelBars';
import { playbackTimeLabel } from './times';

interface SeekBarsProps {
  /** Levels from 0 to 100. */
  waveform: readonly number[];
  positionMs: number;
  durationMs: number;
  onSeek(positionMs: number): void;
}

const WIDEST = 168;
/** Short notes have few bars, which don't stand further apart than this. */
const WIDEST_STEP = 7;
const NO_WAVEFORM: readonly number[] = Array<number>(32).fill(22);
const STEP_MS = 1000;

/** In the browser a press is a click, which names its place otherwise. */
const placeOf = ({ nativeEvent }: GestureResponderEvent): number =>
  nativeEvent.locationX ?? (nativeEvent as unknown as MouseEvent).offsetX ?? 0;

/** How loud the note is from its beginning to its end. A press goes on from there. */
export function SeekBars({ waveform, positionMs, durationMs, onSeek }: SeekBarsProps) {
  const levels = waveform.length > 0 ? waveform : NO_WAVEFORM;
  // Less on a narrow phone.
  const [width, setWidth] = useState(WIDEST);
  const step = Math.min(WIDEST_STEP, width / levels.length);
  const progress = positionMs / durationMs;
  const played = levels.filter((_, index) => index / levels.length <= progress).length;
  const keys = {
    onKeyDown({ key }: KeyboardEvent) {
      if (key === 'ArrowLeft') onSeek(positionMs - STEP_MS);
      if (key === 'ArrowRight') onSeek(positionMs + STEP_MS);
    },
  };
  return (
    <View
      {...keys}
      onLayout={({ nativeEvent }) => setWidth(Math.min(WIDEST, nativeEvent.layout.width || WIDEST))}
      accessible
      role="slider"
      tabIndex={0}
      aria-label="Place in the voice message"
      aria-valuemin={0}
      aria-valuemax={Math.round(durationMs / 1000)}
      aria-valuenow={Math.round(positionMs / 1000)}
      aria-valuetext={playbackTimeLabel(positionMs)}
      accessibilityActions={[{ name: 'decrement' }, { name: 'increment' }]}
      onAccessibilityAction={({ nativeEvent }) =>
        onSeek(positionMs + (nativeEvent.actionName === 'increment' ? STEP_MS : -STEP_MS))
      }
      style={styles.slider}
    >
      {/* Its drawing takes no presses, so that places are measured from its own edge. */}
      <Touchable
        tabIndex={-1}
        pointerEvents="box-only"
        onPress={(event) => onSeek((placeOf(event) / (levels.length * step)) * durationMs)}
      >
        <LevelBars levels={levels} lowest={5} growth={25} step={step} lit={played} />
      </Touchable>
    </View>
  );
}

const styles = StyleSheet.create({ slider: { width: WIDEST, maxWidth: '100%', height: 30 } });
