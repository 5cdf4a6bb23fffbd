/*
 * Lays the controls of the recorder over the camera's picture. useCamera holds the state and the
 * actions, and this code only chooses what to show for them: an obstacle or a spinner before the
 * picture is ready, the elapsed time once recording has begun, and the buttons the camera has a
 * use for. Closing, by the button or by the layer's own request, goes through the recorder's
 * cancel.
 */
import { StyleSheet, View } from 'react-native';

import { twoDigits } from '@/core/numbers';
import type { OpenRecorder } from '@/native/exerciseCamera/openRecorder';
import { color, maxAppWidth, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { IconButton, type IconButtonProps } from '@/shell/widgets/IconButton';
import { Spinner } from '@/shell/widgets/Spinner';
import { TopLayer } from '@/shell/widgets/layers/TopLayer';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { RecordButton } from './RecordButton';
import { useCamera } from './useCamera';

/** Records a set over the whole screen. Mount it only while it is open. */
export function Recorder({ recorder }: { recorder: OpenRecorder }) {
  // `flip` and `light` can be missing, and their buttons are then left out.
  const { picture, obstacle, isReady, phase, seconds, press, flip, light } = useCamera(recorder);
  const insets = useInsets();
  // Later children lie above earlier ones, so the picture and the spinner come before the
  // controls; otherwise they would cover the close button. An obstacle takes the place of the
  // spinner. The camera can be changed only before recording, while the light stays within reach
  // in every phase.
  return (
    <TopLayer onRequestClose={recorder.cancel} label="Camera">
      <View style={styles.ground}>
        <View style={styles.screen}>
          {picture}
          {obstacle || (!isReady && <Waiting />)}
          <View style={[styles.top, { marginTop: insets.top }]}>
            <SmokeButton icon="close" label="Close camera" onPress={recorder.cancel} />
            {phase !== 'ready' && <Elapsed seconds={seconds} />}
            <View style={styles.rail}>
              {flip && phase === 'ready' && (
                <SmokeButton icon="camera-flip-outline" label="Other camera" onPress={flip} />
              )}
              {light && (
                <SmokeButton
                  icon={light.isOn ? 'flashlight-off' : 'flashlight'}
                  label={light.isOn ? 'Light off' : 'Light on'}
                  onPress={light.toggle}
                />
              )}
            </View>
          </View>
          <View style={[styles.bottom, { marginBottom: insets.bottom }]}>
            <RecordButton phase={phase} disabled={!isReady} onPress={press} />
          </View>
        </View>
      </View>
    </TopLayer>
  );
}

/**
 * The shared look of the buttons that lie on the picture.
 */
const SmokeButton = (button: Pick<IconButtonProps, 'icon' | 'label' | 'onPress'>) => (
  <IconButton {...button} color="text" round size={size.touch} ground="smoke" />
);

/**
 * Fills the screen without taking room in the column, so the controls keep their places when it
 * goes.
 */
const Waiting = () => (
  <View style={styles.waiting}>
    <Spinner size={36} />
  </View>
);

function Elapsed({ seconds }: { seconds: number }) {
  // 75 seconds are 1 full minute and a rest of 15, shown as 1:15. Minutes aren't padded and go on
  // past 59.
  const time = `${Math.floor(seconds / 60)}:${twoDigits(seconds % 60)}`;
  return (
    <View style={styles.elapsed}>
      <AppText type="figureS" color="accent" role="timer">
        {time}
      </AppText>
    </View>
  );
}

/**
 * The column pushes the top row and the record button to its two ends. The rail keeps the width of
 * one button even when it is empty, which balances the close button and holds the elapsed time in
 * the middle.
 */
const styles = StyleSheet.create({
  ground: { flex: 1, alignItems: 'center', backgroundColor: color.ground },
  screen: { flex: 1, width: '100%', maxWidth: maxAppWidth, justifyContent: 'space-between' },
  waiting: { position: 'absolute', inset: 0, alignItems: 'center', justifyContent: 'center' },
  top: { flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-between', padding: space.m },
  rail: { minWidth: size.touch, gap: space.m },
  elapsed: {
    minHeight: size.touch,
    justifyContent: 'center',
    paddingHorizontal: space.l,
    borderRadius: radius.pill,
    backgroundColor: color.smoke,
  },
  bottom: { alignItems: 'center', paddingBottom: space.xxl },
});
