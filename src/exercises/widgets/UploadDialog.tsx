import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { CenterCard } from '@/shell/widgets/layers/CenterCard';
import { ProgressBar } from '@/shell/widgets/waiting/ProgressBar';

const TITLE = 'Uploading Video';

interface UploadDialogProps {
  /** In per cent; 0 while the video is still being prepared. */
  progress: number;
  /** What is being done, where more is known of it than the progress. */
  status?: string;
}

/** Stays until the upload has ended. */
export function UploadDialog({ progress, status }: UploadDialogProps) {
  return (
    <CenterCard label={TITLE} scrim="scrim" onClose={() => {}}>
      <View style={styles.content}>
        <AppText type="head" role="heading" align="center">
          {TITLE}
        </AppText>
        <ProgressBar value={progress > 0 ? progress / 100 : undefined} label={TITLE} />
        <AppText type="small" color="soft" align="center">
          {status ?? (progress > 0 ? `${progress}% Uploaded` : 'Preparing upload...')}
        </AppText>
      </View>
    </CenterCard>
  );
}

const styles = StyleSheet.create({ content: { gap: space.l, padding: space.s } });
