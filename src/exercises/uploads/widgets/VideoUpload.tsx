import { useRouter } from 'expo-router';
import { useEffect, useEffectEvent, useState, type ReactNode } from 'react';

import { useIsOnline } from '@/core/connectivity';
import { isGivenUp } from '@/core/queue/rules';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';

import { useExerciseUploads, type ExerciseUploadJob } from '../jobs';
import { phaseOf } from './UploadCard';
import { useWaitingUploads } from './WaitingUploads';

interface VideoUploadProps {
  exerciseId: string;
  /** Loads the exercise anew, with what the server makes of the video. */
  onUploaded(): Promise<unknown>;
  /** Offers to choose a video. */
  children: ReactNode;
}

/** For the owner of an exercise without a film: how far the chosen video is, or else the offer to choose one. */
export function VideoUpload({ exerciseId, onUploaded, children }: VideoUploadProps) {
  const upload = useExerciseUploads().find(
    ({ exercise, status }) => exercise?.id === exerciseId && status !== 'canceled',
  );
  const early = useWaitingUploads().find(({ payload }) => payload.exerciseId === exerciseId);
  const isUploaded = upload?.status === 'completed';
  const [isLoading, setIsLoading] = useState(true);
  const load = useEffectEvent(onUploaded);
  useEffect(() => {
    if (isUploaded) void load().finally(() => setIsLoading(false));
  }, [isUploaded]);

  if (early) return isGivenUp(early) ? <Failed reason={early.lastError}>{children}</Failed> : <UnderWay />;
  if (!upload) return children;
  // Until the exercise is there anew, a second video would be asked for.
  if (isUploaded) return isLoading ? null : children;
  if (upload.status === 'failed') return <Failed reason={upload.error}>{children}</Failed>;
  return <UnderWay upload={upload} />;
}

const Failed = ({ reason, children }: { reason: string | null; children: ReactNode }) => (
  <>
    <AppText type="small" color="bad" align="center">
      {reason || 'Upload failed.'}
    </AppText>
    {children}
  </>
);

/** Leads to the uploads, where this one can be canceled. Without an `upload` it has yet to begin. */
function UnderWay({ upload }: { upload?: ExerciseUploadJob }) {
  const router = useRouter();
  const isOnline = useIsOnline();
  const isUploading = upload?.phase === 'uploading';
  const isWaiting = !isOnline && (isUploading || !upload);
  const label = isUploading ? `${upload.progress}% uploaded` : upload ? phaseOf(upload) : 'Queued';
  return (
    <Button
      label={isWaiting ? 'Waits for reception' : label}
      kind="quiet"
      icon={isWaiting ? 'clock-outline' : 'cloud-upload-outline'}
      onPress={() => router.push('/uploads')}
    />
  );
}
