/*
 * Draws the one button that starts and stops a recording, and shows by its shape and label what a
 * press would do. The phase comes from outside; the button keeps no state.
 */
import { StyleSheet, View } from 'react-native';

import { color, disabledOpacity, radius } from '@/shell/theme';
import { Spinner } from '@/shell/widgets/Spinner';
import { Touchable } from '@/shell/widgets/Touchable';

import type { RecorderCamera } from './useCamera.types';

export interface RecordButtonProps extends Pick<RecorderCamera, 'phase'> {
  /** Off until the camera's picture shows. */
  disabled: boolean;
  /**
   * Called for starting and stopping alike, so the receiver must tell them apart by the phase.
   */
  onPress(): void;
}

const labels = { ready: 'Start recording', recording: 'Stop recording', saving: 'Saving the video' };

export function RecordButton({ phase, disabled, onPress }: RecordButtonProps) {
  // Saving blocks presses as well, but only `disabled` fades the button, so the spinner stays at
  // full strength.
  return (
    <Touchable
      role="button"
      aria-label={labels[phase]}
      aria-busy={phase === 'saving'}
      disabled={disabled || phase === 'saving'}
      onPress={onPress}
      style={[styles.ring, disabled && styles.off]}
    >
      {phase === 'saving' ? (
        <Spinner size={28} />
      ) : (
        <View style={[styles.disc, phase === 'recording' && styles.square]} />
      )}
    </Touchable>
  );
}

const RING = 76;
/**
 * Recording shrinks the disc to a square of half its width, 30.
 */
const DISC = 60;

const styles = StyleSheet.create({
  ring: {
    width: RING,
    height: RING,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 4,
    borderColor: color.text,
    borderRadius: radius.pill,
  },
  off: { opacity: disabledOpacity },
  disc: { width: DISC, height: DISC, borderRadius: DISC / 2, backgroundColor: color.accent },
  square: { width: DISC / 2, height: DISC / 2, borderRadius: radius.tag },
});
