import { useEffect, useEffectEvent, useState } from 'react';

import {
  BACK_CAMERA,
  CAMERA_TAKEN,
  openBrowserCamera,
  type BrowserCamera,
} from '@/native/exerciseCamera/browserCamera';

/** The camera is null until it runs. */
export function useBrowserCamera(onFail: (error: Error) => void): { camera: BrowserCamera | null; flip(): void } {
  const [choice, setChoice] = useState(BACK_CAMERA);
  const [camera, setCamera] = useState<BrowserCamera | null>(null);
  const fail = useEffectEvent(onFail);

  useEffect(() => {
    let isLeft = false;
    const opening = openBrowserCamera(choice);
    const leaveWith = (error: Error) => {
      if (!isLeft) fail(error);
    };
    opening.then((opened) => {
      if (isLeft) return;
      setCamera(opened);
      opened.onLost(() => leaveWith(new Error(CAMERA_TAKEN)));
    }, leaveWith);
    return () => {
      isLeft = true;
      opening.then(
        (opened) => opened.close(),
        () => {},
      );
    };
  }, [choice]);

  const flip = () => {
    if (!camera?.other) return;
    // A phone opens one at a time.
    camera.close();
    setCamera(null);
    setChoice(camera.other);
  };
  return { camera, flip };
}
