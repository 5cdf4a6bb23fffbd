/*
 * Draws one upload of the device as a card with its name, phase, picture and the action that its
 * status allows. Pending and running jobs can be canceled and show their progress; the others show
 * their outcome, and a failed one can be retried. The buttons only call the job functions: the
 * card changes when the job list hands it a new job. The active viewer's scope decides whether the
 * picture shows and whether an upload has to wait for its owner.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { useIsOnline } from '@/core/connectivity';
import { getActiveViewerScope } from '@/core/session/viewer';
import { color, radius, size, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Icon } from '@/shell/widgets/Icon';
import { ProgressBar } from '@/shell/widgets/waiting/ProgressBar';

import { AdaptiveExerciseMedia } from '../../widgets/AdaptiveExerciseMedia';
import { askToCancel } from '../askToCancel';
import { cancelExerciseUpload, retryExerciseUpload, type ExerciseUploadJob } from '../jobs';

/**
 * Keyed by plain strings, so that a phase without a label gives undefined and `phaseOf` falls back
 * to the status.
 */
const phases: Record<string, string> = {
  queued: 'Queued',
  processing: 'Optimizing video',
  thumbnail: 'Generating thumbnail',
  preview: 'Generating preview',
  uploading: 'Uploading',
  accepted: 'Upload accepted',
};

export const phaseOf = ({ phase, status }: ExerciseUploadJob): string => phases[phase] ?? status;

/** What became of it shows in the card itself. */
const run = (action: Promise<void>) =>
  void action.catch((error: unknown) => console.warn('[uploads] Could not be changed', error));

export interface UploadCardProps {
  job: ExerciseUploadJob;
  /** The upload that was just started. */
  isMarked: boolean;
}

/**
 * The sync hands back the same object for a job without news, which lets `memo` skip its card
 * while another upload moves on.
 */
export const UploadCard = memo(function UploadCard({ job, isMarked }: UploadCardProps) {
  const { id, name, status, startedBy, thumbnailUri } = job;
  // The same flag chooses the Cancel button and the progress part, so the outcome part never gets
  // a pending or running job.
  const isActive = status === 'pending' || status === 'running';
  // Others who sign in on this device see that something is uploaded, but not the recording.
  const picture = startedBy === getActiveViewerScope() ? thumbnailUri : null;
  // The place for the picture depends on `thumbnailUri`, its content on `picture`: another viewer
  // gets the frame with null in it. The infinite threshold lets a picture of any proportions fill
  // the square.
  return (
    <View style={[styles.card, isMarked && styles.marked]}>
      <View style={styles.row}>
        {thumbnailUri && (
          <AdaptiveExerciseMedia imageSource={picture} coverAspectThreshold={Infinity} style={styles.picture} />
        )}
        <View style={styles.texts}>
          <AppText type="bodyStrong" numberOfLines={1}>
            {name}
          </AppText>
          <AppText type="caption" color="muted">
            {phaseOf(job)}
          </AppText>
        </View>
        {isActive && (
          <Button kind="quiet" label="Cancel" onPress={() => askToCancel(job, () => run(cancelExerciseUpload(id)))} />
        )}
        {status === 'failed' && <Button label="Retry" onPress={() => run(retryExerciseUpload(id))} />}
      </View>
      {isActive ? <Progress job={job} /> : <Outcome job={job} />}
    </View>
  );
});

function Progress({ job: { name, exercise, phase, progress } }: { job: ExerciseUploadJob }) {
  const isOnline = useIsOnline();
  const isUploading = phase === 'uploading';
  // Only the video for an existing exercise needs its owner's session, which gives no token while
  // someone else is signed in. An upload that makes its own exercise has no `exercise` and never
  // waits for this.
  const needsOwner = isUploading && exercise !== undefined && exercise.owner !== getActiveViewerScope();
  // Being offline matters only in the uploading phase; the phases before it are shown as going on.
  const isWaiting = needsOwner || (isUploading && !isOnline);
  // The bar takes a fraction, so 42 per cent becomes 0.42. Outside the uploading phase it gets
  // undefined, as there is no share to show.
  return (
    <View style={[styles.progress, isWaiting && styles.waiting]}>
      <ProgressBar value={isUploading ? progress / 100 : undefined} label={name} />
      <View style={styles.line}>
        {isWaiting && <Icon name="clock-outline" size={size.iconSmall} color="soft" />}
        <AppText type="small" color="soft">
          {needsOwner
            ? 'Goes on when its owner signs in.'
            : isUploading
              ? `${progress}% uploaded`
              : 'Processing continues in the background.'}
        </AppText>
      </View>
    </View>
  );
}

function Outcome({ job: { status, error } }: { job: ExerciseUploadJob }) {
  if (status === 'failed') {
    return (
      <AppText type="small" color="bad">
        {error || 'Upload failed.'}
      </AppText>
    );
  }
  // Left for completed and canceled jobs. Completed means that the video has arrived, not that the
  // server is done with it.
  return (
    <AppText type="small" color="soft">
      {status === 'completed' ? 'Uploaded. Server processing may still be finishing.' : 'Canceled.'}
    </AppText>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: space.m,
    padding: space.l,
    borderWidth: 1,
    borderColor: color.card,
    ...surface.card,
  },
  marked: { borderColor: color.accent },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  picture: { width: 56, height: 56, borderRadius: radius.inner, overflow: 'hidden', backgroundColor: color.raised },
  texts: { flex: 1 },
  progress: { gap: space.s },
  waiting: { opacity: 0.6 },
  line: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
});
