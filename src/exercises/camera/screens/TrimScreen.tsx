import { useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, View } from 'react-native';

import type { ClipPlayerHandle } from '@/native/videoView/types';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';

import { useCameraStore } from '../cameraStore';
import { clipTime } from '../clipTime';
import { EXERCISE_VIDEO_MAX_SECONDS } from '../prepareVideo';
import { clipLength } from '../trimRange';
import { useClipScreen, type CameraScreen } from '../useCameraScreen';
import { useTrimming } from '../useTrimming';
import { BackAndOnward } from '../widgets/BackAndOnward';
import { ClipStage } from '../widgets/ClipStage';
import { TrimBar } from '../widgets/TrimBar';

/** Chooses the part of the recording that is worth keeping. */
export function TrimScreen() {
  const screen = useClipScreen('out');
  const hasClip = useCameraStore((store) => store.originalVideoUri !== null);
  return hasClip && <Trimming screen={screen} />;
}

function Trimming({ screen: { isFocused, goBack, replace } }: { screen: CameraScreen }) {
  const { originalVideoUri: uri, originalThumbnailUri: posterUri, setTrimPoints } = useCameraStore();
  const player = useRef<ClipPlayerHandle>(null);
  const { range, held, isPreviewing, ...trimming } = useTrimming(player);

  // Covered by another screen, it must not be heard.
  const rest = useEffectEvent(trimming.stop);
  useEffect(() => {
    if (!isFocused) rest();
  }, [isFocused]);

  const use = () => {
    setTrimPoints(range.start / 1000, range.end / 1000);
    replace('/camera/preview');
  };
  return (
    <ClipStage
      clip={
        uri
          ? {
              uri,
              posterUri,
              player,
              onLoad: ({ durationSec }) => durationSec > 0 && trimming.setDuration(durationSec),
              onPosition: trimming.followPosition,
              onEnd: trimming.stop,
            }
          : null
      }
      title="Trim your set"
      subtitle={`Keep the clean reps. Max ${EXERCISE_VIDEO_MAX_SECONDS}s.`}
      leave={{ icon: 'close', label: 'Close', onPress: goBack }}
    >
      <View style={styles.row}>
        <View style={styles.length}>
          <AppText type="over" color="muted">
            Selected clip
          </AppText>
          <AppText type="figureM">{clipTime(clipLength(range) / 1000)}</AppText>
        </View>
        <Button
          label={isPreviewing ? 'Stop' : 'Preview'}
          icon={isPreviewing ? 'pause' : 'play'}
          kind="quiet"
          onPress={trimming.togglePreview}
        />
      </View>
      <View style={styles.timeline}>
        <View style={styles.row}>
          <AppText type="caption" color="soft">
            {clipTime(range.start / 1000)}
          </AppText>
          <AppText type="caption" color="soft">
            {clipTime(range.end / 1000)}
          </AppText>
        </View>
        <TrimBar
          range={range}
          held={held}
          onGrab={trimming.grab}
          onDrag={trimming.drag}
          onRelease={trimming.release}
          onStep={trimming.move}
        />
      </View>
      <AppText type="caption" color="muted">
        Drag anywhere on the bar — the closest marker follows your finger.
      </AppText>
      <BackAndOnward
        back={{ label: 'Retake', onPress: () => replace('/camera/record') }}
        onward={{ label: 'Use clip', onPress: use }}
      />
    </ClipStage>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  length: { gap: space.xs },
  timeline: { gap: space.xs },
});
