/*
 * Shows the buttons that fit the phase of a run and reports taps through callbacks, without
 * changing the phase itself. Running offers Pause and Finish, paused offers Resume and Finish, and
 * saving leaves just a text, so that nothing can be tapped twice meanwhile.
 */
import { StyleSheet } from 'react-native';

import { size, space } from '@/shell/theme';
import { useIsSettling } from '@/shell/useIsSettling';
import { AppText } from '@/shell/widgets/AppText';
import type { Ink } from '@/shell/widgets/look/ink';
import { StillView } from '@/shell/widgets/press/StillView';

import { RunButton } from './RunButton';

export interface RunControlsProps {
  /**
   * There is no 'idle': before the start callers show something else in this place.
   */
  phase: 'running' | 'paused' | 'saving';
  lit: Ink;
  onPause(): void;
  onResume(): void;
  onFinish(): void;
}

/** What somebody can do who is running. */
export const RunControls = ({ phase, lit, onPause, onResume, onFinish }: RunControlsProps) => (
  // Pause and Resume stand in the same place: the second half of a double tap means neither.
  <StillView isStill={useIsSettling(phase)} style={styles.row}>
    {phase === 'saving' && (
      <AppText type="head" color="soft" role="status" accessibilityLiveRegion="polite" style={styles.saving}>
        Saving…
      </AppText>
    )}
    {phase === 'running' && (
      <>
        <RunButton icon="pause" label="Pause" onPress={onPause} />
        <RunButton icon="flag-checkered" label="Finish" lit={lit} onPress={onFinish} />
      </>
    )}
    {phase === 'paused' && (
      <>
        <RunButton icon="play" label="Resume" lit={lit} onPress={onResume} />
        <RunButton icon="flag-checkered" label="Finish" onPress={onFinish} />
      </>
    )}
  </StillView>
);

/**
 * `saving` is at least as high as the buttons it replaces, so the row doesn't shrink when they go.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: space.m, pointerEvents: 'box-none' },
  saving: { flex: 1, minHeight: size.buttonHuge, textAlign: 'center', paddingTop: (size.buttonHuge - 24) / 2 },
});
