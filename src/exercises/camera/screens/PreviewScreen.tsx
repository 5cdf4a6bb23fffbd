import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';

import type { ClipPlayerHandle } from '@/native/videoView/types';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Pill } from '@/shell/widgets/Pill';

import { useCameraStore } from '../cameraStore';
import { clipTime } from '../clipTime';
import { useClipScreen } from '../useCameraScreen';
import { BackAndOnward } from '../widgets/BackAndOnward';
import { ClipStage } from '../widgets/ClipStage';

/** Shows the chosen part over and over. */
export function PreviewScreen() {
  const { isFocused, goBack, replace } = useClipScreen('/camera/trim');
  const { originalVideoUri: uri, originalThumbnailUri: posterUri, startSec, endSec } = useCameraStore();
  const player = useRef<ClipPlayerHandle>(null);
  const isRewinding = useRef(false);

  const playFromStart = async () => {
    if (isRewinding.current) return;
    isRewinding.current = true;
    try {
      await player.current?.seek(startSec);
      await player.current?.play();
    } catch {
      // The screen was left meanwhile.
    } finally {
      isRewinding.current = false;
    }
  };
  return (
    <ClipStage
      // Covered by another screen, it must not be heard.
      clip={
        uri && isFocused
          ? {
              uri,
              posterUri,
              player,
              onLoad: () => void playFromStart(),
              onPosition: (seconds) => void (endSec > 0 && seconds >= endSec && playFromStart()),
              onEnd: () => void playFromStart(),
            }
          : null
      }
      title="Preview clip"
      subtitle="This is what will upload."
      leave={{ icon: 'arrow-left', label: 'Back', onPress: goBack }}
    >
      <View style={styles.selection}>
        <View>
          <AppText type="over" color="muted">
            Final selection
          </AppText>
          <AppText type="figureS">{`${clipTime(startSec)} — ${clipTime(endSec)}`}</AppText>
        </View>
        <Pill label={clipTime(Math.max(0, endSec - startSec))} />
      </View>
      <BackAndOnward
        back={{ label: 'Edit trim', onPress: () => replace('/camera/trim') }}
        onward={{ label: 'Add Exercise', onPress: () => replace('/camera/title') }}
      />
      <Button label="Retake video" kind="text" stretch onPress={() => replace('/camera/record')} />
    </ClipStage>
  );
}

const styles = StyleSheet.create({
  selection: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
});
