import { StyleSheet, View } from 'react-native';

import { requestNotificationPermission } from '@/native/notificationPermission';
import { color, space, surface } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { ErrorBox } from '@/shell/form/ErrorBox';
import { FormScroller } from '@/shell/form/FormScroller';
import { Field } from '@/shell/widgets/Field';
import { ProgressBar } from '@/shell/widgets/waiting/ProgressBar';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { shareVideo } from '../../uploads/shareVideo';
import { useCameraStore } from '../cameraStore';
import { endCameraFlow, getActiveCameraFlow, setCameraFlowPhase } from '../flow';
import { useClipScreen } from '../useCameraScreen';
import { useRepeatedClip } from '../useRepeatedClip';
import { Clip } from '../widgets/Clip';

const STARTING = 'Creating secure background job…';

/** Names the exercise and hands its video over to the upload, which goes on by itself. */
export function TitleScreen() {
  const {
    originalVideoUri: sourceUri,
    originalThumbnailUri: thumbnailUri,
    startSec,
    endSec,
    ...clipStore
  } = useCameraStore();
  const { title, caption, setTexts, reset } = clipStore;
  const { isBusy: isStarting, problem, run, clearProblem } = useWork();
  const clip = useRepeatedClip();
  const { isFocused, goBack, replace } = useClipScreen(isStarting ? 'nowhere' : '/camera/preview');
  if (!sourceUri) return null;

  const share = async () => {
    const flowId = getActiveCameraFlow()?.id ?? '';
    const start = async () => {
      const name = title.trim();
      if (!name) throw new Error('Title is required');
      setCameraFlowPhase(flowId, 'uploading');
      // The upload shows its progress there where it may, and does its work either way.
      void requestNotificationPermission();
      const upload = { name, comments: caption.trim(), sourceUri, startSec, endSec, thumbnailUri };
      const marked = await shareVideo(upload);
      endCameraFlow(flowId);
      replace('/uploads', marked);
      reset();
    };
    if (!(await run(start, 'Could not start upload'))) setCameraFlowPhase(flowId, 'editing');
  };
  return (
    <View style={styles.screen}>
      <ScreenHeader title="New Post" onBack={goBack} />
      <FormScroller contentContainerStyle={styles.form}>
        <View style={styles.clip}>{clip && isFocused && <Clip {...clip} isMuted />}</View>
        <Field
          label="Exercise Title"
          value={title}
          onChangeText={(text) => {
            setTexts({ title: text });
            clearProblem();
          }}
        />
        <Field
          label="Caption / Comments"
          value={caption}
          onChangeText={(text) => setTexts({ caption: text })}
          multiline
          numberOfLines={3}
        />
        {problem !== '' && <ErrorBox message={problem} />}
        {isStarting && (
          <View style={styles.progress}>
            <ProgressBar label={STARTING} />
            <AppText type="small" color="soft">
              {STARTING}
            </AppText>
          </View>
        )}
        <Button label="Share Post" size="large" stretch busy={isStarting} onPress={() => void share()} />
      </FormScroller>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  form: { gap: space.l, padding: space.xl },
  clip: {
    alignSelf: 'center',
    width: 132,
    height: 176,
    overflow: 'hidden',
    ...surface.card,
  },
  progress: { gap: space.s },
});
