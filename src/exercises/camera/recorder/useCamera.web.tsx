import { useState } from 'react';

import { keepBrowserRecording } from '@/native/exerciseCamera/keepBrowserRecording';
import { recordStream } from '@/native/exerciseCamera/recordStream';

import { CameraPicture } from './CameraPicture';
import { useBrowserCamera } from './useBrowserCamera';
import type { UseCamera } from './useCamera.types';
import { useRecording } from './useRecording';

export const useCamera: UseCamera = (recorder) => {
  const recording = useRecording<Blob>(
    (recorded) => void recorder.finish((signal) => keepBrowserRecording(recorded, signal)),
    recorder.fail,
  );
  const { phase, seconds, start, stop } = recording;
  const { camera, flip } = useBrowserCamera((error) => {
    // A recording ends with the camera, and what is there is kept.
    if (phase === 'ready') recorder.fail(error);
  });
  const [isLit, setIsLit] = useState(false);
  /** The stream whose picture the person sees. */
  const [seenId, setSeenId] = useState<string>();

  return {
    picture: camera && (
      <CameraPicture key={camera.stream.id} camera={camera} onPicture={() => setSeenId(camera.stream.id)} />
    ),
    isReady: camera !== null && seenId === camera.stream.id,
    phase,
    seconds,
    press: () => (phase === 'ready' ? start(() => recordStream(camera!.stream)) : stop()),
    flip:
      camera?.other &&
      (() => {
        setIsLit(false);
        flip();
      }),
    light: camera?.setTorch && {
      isOn: isLit,
      toggle() {
        camera.setTorch?.(!isLit);
        setIsLit(!isLit);
      },
    },
  };
};
