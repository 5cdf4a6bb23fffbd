import { useRouter } from 'expo-router';
import { useEffect, useEffectEvent, useState, type ReactNode } from 'react';

import { useIsOnline } from '@/core/connectivity';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';

import { useExerciseUploads, type ExerciseUploadJob } from '../jobs';
import { phaseOf } from './UploadCard';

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
  const isUploaded = upload?.status === 'completed';
  const [isLoading, setIsLoading] = useState(true);
  const load = useEffectEvent(onUploaded);
  useEffect(() => {
    if (isUploaded) void load().finally(() => setIsLoading(false));
  }, [isUploaded]);

  if (!upload) return children;
  // Until the exercise is there anew, a second video would be asked for.
  if (isUploaded) return isLoading ? null : children;
  if (upload.status !== 'failed') return <UnderWay upload={upload} />;
  return (
    <>
      <AppText type="small" color="bad" align="center">
        {upload.error || 'Upload failed.'}
      </AppText>
      {children}
    </>
  );
}

/** Leads to the uploads, where this one can be canceled. */
function UnderWay({ upload }: { upload: ExerciseUploadJob }) {
  const router = useRouter();
  const isOnline = useIsOnline();
  const isUploading = upload.phase === 'uploading';
  const label = isUploading ? (isOnline ? `${upload.progress}% uploaded` : 'Waits for reception') : phaseOf(upload);
  return (
    <Button
      label={label}
      kind="quiet"
      icon={isUploading && !isOnline ? 'clock-outline' : 'cloud-upload-outline'}
      onPress={() => router.push('/uploads')}
    />
  );
}
