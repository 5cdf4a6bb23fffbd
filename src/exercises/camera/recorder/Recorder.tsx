import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { OpenRecorder } from '@/native/exerciseCamera/openRecorder';
import { color, maxAppWidth, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { IconButton, type IconButtonProps } from '@/shell/widgets/IconButton';
import { Spinner } from '@/shell/widgets/Spinner';
import { TopLayer } from '@/shell/widgets/TopLayer';

import { CameraPicture } from './CameraPicture';
import { RecordButton } from './RecordButton';
import { useBrowserCamera } from './useBrowserCamera';
import { useRecording } from './useRecording';

/** The browser's recorder. Mount it only while it is open. */
export function Recorder({ recorder }: { recorder: OpenRecorder }) {
  const { phase, seconds, start, stop } = useRecording((recorded) => void recorder.finish(recorded));
  const { camera, flip } = useBrowserCamera((error) => {
    // A recording ends with the camera, and what is there is kept.
    if (phase === 'ready') recorder.fail(error);
  });
  const [isLit, setIsLit] = useState(false);
  /** The stream whose picture the person sees. */
  const [seenId, setSeenId] = useState<string>();

  const isReady = camera !== null && seenId === camera.stream.id;

  const light = () => {
    camera?.setTorch?.(!isLit);
    setIsLit(!isLit);
  };
  return (
    <TopLayer onRequestClose={recorder.cancel} label="Camera">
      <View style={styles.ground}>
        <View style={styles.screen}>
          {camera && (
            <CameraPicture key={camera.stream.id} camera={camera} onPicture={() => setSeenId(camera.stream.id)} />
          )}
          {!isReady && <Waiting />}
          <View style={styles.top}>
            <SmokeButton icon="close" label="Close camera" onPress={recorder.cancel} />
            {phase !== 'ready' && <Elapsed seconds={seconds} />}
            <View style={styles.rail}>
              {camera?.other && phase === 'ready' && (
                <SmokeButton
                  icon="camera-flip-outline"
                  label="Other camera"
                  onPress={() => {
                    setIsLit(false);
                    flip();
                  }}
                />
              )}
              {camera?.setTorch && (
                <SmokeButton
                  icon={isLit ? 'flashlight-off' : 'flashlight'}
                  label={isLit ? 'Light off' : 'Light on'}
                  onPress={light}
                />
              )}
            </View>
          </View>
          <View style={styles.bottom}>
            <RecordButton
              phase={phase}
              disabled={!isReady}
              onPress={() => (phase === 'ready' ? start(camera!.stream) : stop())}
            />
          </View>
        </View>
      </View>
    </TopLayer>
  );
}

const SmokeButton = (button: Pick<IconButtonProps, 'icon' | 'label' | 'onPress'>) => (
  <IconButton {...button} color="text" round size={size.touch} ground="smoke" />
);

const Waiting = () => (
  <View style={styles.waiting}>
    <Spinner size={36} />
  </View>
);

function Elapsed({ seconds }: { seconds: number }) {
  const time = `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;
  return (
    <View style={styles.elapsed}>
      <AppText type="figureS" color="accent" role="timer">
        {time}
      </AppText>
    </View>
  );
}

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
