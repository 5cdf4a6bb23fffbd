/*
 * Shows an upload's progress as a bar and a line of text in a card over the screen.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { CenterCard } from '@/shell/widgets/CenterCard';
import { ProgressBar } from '@/shell/widgets/ProgressBar';

const TITLE = 'Uploading Video';

/** Stays until the upload has ended. `progress` is in per cent; 0 while the video is still being prepared. */
export function UploadDialog({ progress }: { progress: number }) {
  // Closing does nothing here; the caller takes the dialog away when progress returns to null. At
  // 45 the bar gets 0.45 and the text reads "45% Uploaded", while at 0 the bar gets no value at
  // all.
  return (
    <CenterCard label={TITLE} scrim="scrim" onClose={() => {}}>
      <View style={styles.content}>
        <AppText type="head" role="heading" align="center">
          {TITLE}
        </AppText>
        <ProgressBar value={progress > 0 ? progress / 100 : undefined} label={TITLE} />
        <AppText type="small" color="soft" align="center">
          {progress > 0 ? `${progress}% Uploaded` : 'Preparing upload...'}
        </AppText>
      </View>
    </CenterCard>
  );
}

const styles = StyleSheet.create({ content: { gap: space.l, padding: space.s } });
