import { StyleSheet, View } from 'react-native';

import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Pill } from '@/shell/widgets/signs/Pill';

import { useCameraStore } from '../cameraStore';
import { clipTime } from '../clipTime';
import { useClipScreen } from '../useCameraScreen';
import { useRepeatedClip } from '../useRepeatedClip';
import { BackAndOnward } from '../widgets/BackAndOnward';
import { ClipStage } from '../widgets/ClipStage';

/** Shows the chosen part over and over. */
export function PreviewScreen() {
  const { isFocused, goBack, replace } = useClipScreen('/camera/trim');
  const { startSec, endSec } = useCameraStore();
  const clip = useRepeatedClip();
  return (
    <ClipStage
      // Covered by another screen, it must not be heard.
      clip={isFocused ? clip : null}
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
