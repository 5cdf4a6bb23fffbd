import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { CameraError } from '@/native/exerciseCamera/types';
import { openAlert } from '@/shell/dialog/appAlert';
import { color, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { IconButton } from '@/shell/widgets/IconButton';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { ensureCameraFlow, isCameraFlowActive, setCameraFlowPhase } from '../flow';
import { recordVideo } from '../recordVideo';
import { useCameraScreen, type CameraScreen } from '../useCameraScreen';

const ABOUT = 'Fullscreen native recorder with tap focus, pinch zoom, torch, camera flip, and full-body frame.';

const isCancellation = ({ code, message }: CameraError) => code === 'E_CANCELLED' || /cancel/i.test(message);

/** Gives what went wrong, in words for the person; nothing when they know already. */
async function openRecorder({ goBack, replace }: CameraScreen): Promise<string> {
  const session = ensureCameraFlow('/home')!;
  setCameraFlowPhase(session.id, 'opening');
  try {
    if (await recordVideo(session)) replace('/camera/trim');
  } catch (cause) {
    console.warn('Native camera failed', cause);
    const error = cause as CameraError;
    if (isCancellation(error)) {
      if (isCameraFlowActive(session.id)) goBack();
    } else if (error.code !== 'E_CAMERA_ALREADY_OPEN') {
      return error.message || 'Camera failed to open.';
    }
  }
  return '';
}

/** Opens the recorder over itself, and is only seen when that fails. */
export function RecordScreen() {
  const insets = useInsets();
  const screen = useCameraScreen('out');
  /** Null while the recorder is open. */
  const [problem, setProblem] = useState<string | null>(null);

  const open = () => void openRecorder(screen).then(setProblem);
  const openFirst = useEffectEvent(open);
  useEffect(() => openFirst(), []);
  // Whoever goes elsewhere has no use for the message.
  const { isFocused } = screen;
  useEffect(() => (problem && isFocused ? openAlert('Camera failed', problem) : undefined), [problem, isFocused]);
  const tryAgain = () => {
    setProblem(null);
    open();
  };

  return (
    <View style={[styles.screen, { paddingTop: insets.top + space.m }]}>
      <IconButton icon="close" label="Close" color="text" round size={size.touch} onPress={screen.goBack} />
      <View style={styles.message}>
        <AppText type="head" role="heading" align="center">
          {problem === null ? 'Opening camera…' : 'Native Camera'}
        </AppText>
        <AppText color="soft" align="center" style={styles.text}>
          {problem || ABOUT}
        </AppText>
        {problem !== null && <Button label="Try again" onPress={tryAgain} />}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, paddingHorizontal: space.m, backgroundColor: color.ground },
  message: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.l },
  text: { maxWidth: 300 },
});
