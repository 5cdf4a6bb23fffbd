import { router, useIsFocused } from 'expo-router';
import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';

import { subscribeBackKey } from '@/native/backKey';
import { useLeaveGuard } from '@/shell/useLeaveGuard';

import { putClipAside, useCameraStore } from './cameraStore';
import { closeCameraFlow, endCameraFlow, ensureCameraFlow, setCameraFlowPhase } from './flow';

export interface CameraScreen {
  isFocused: boolean;
  /** What the button at the top left does, and the back key, and the browser's own way back. */
  goBack(): void;
  /** Takes this screen's place, so that there is never more than one of the camera's. */
  replace(path: string, params?: Record<string, string>): void;
  /** Somebody is on their way out, though the screen may still show. */
  isLeaving(): boolean;
}

/** The screen before this one; or out of the camera, to where the flow began; or nowhere, while something runs. */
export type WayBack = `/camera/${string}` | 'out' | 'nowhere';

/** The ways out of a camera screen. */
export function useCameraScreen(back: WayBack): CameraScreen {
  const isFocused = useIsFocused();
  const isLeaving = useRef(false);
  const leave = useLeaveGuard(isFocused, goBack);

  function go(how: () => void) {
    // Otherwise the second half of a double tap would open the next screen twice.
    if (isLeaving.current) return;
    isLeaving.current = true;
    leave(how);
  }
  function replace(pathname: string, params?: Record<string, string>) {
    go(() => router.replace({ pathname, params }));
  }
  function goBack() {
    if (back === 'out') go(() => closeCameraFlow(router, putClipAside));
    else if (back !== 'nowhere') replace(back);
  }

  const onBackKey = useEffectEvent(goBack);
  // As soon as the screen is seen: a busy phone runs other effects later, and the key would do nothing until then.
  useLayoutEffect(() => {
    if (!isFocused) return;
    return subscribeBackKey(() => {
      onBackKey();
      return true;
    });
  }, [isFocused]);

  // Taken away by something else, such as a notification that leads elsewhere, a flow must not block the next one. The
  // recording stays for it.
  useEffect(
    () => () => {
      if (!isLeaving.current) endCameraFlow();
    },
    [],
  );
  return { isFocused, goBack, replace, isLeaving: () => isLeaving.current };
}

/** A screen that works on the recording, if only as the device has kept it. Without one it gives way to the recorder. */
export function useClipScreen(back: WayBack): CameraScreen {
  const screen = useCameraScreen(back);
  const { isFocused, replace, isLeaving } = screen;
  const needVideo = useEffectEvent(async (isLeft: () => boolean) => {
    const hasClip = await useCameraStore.getState().load();
    // A flow that begins now would have nobody to end it.
    if (isLeft() || isLeaving()) return;
    if (!hasClip) return replace('/camera/record');
    const flow = ensureCameraFlow('/home');
    if (flow?.phase === 'opening') setCameraFlowPhase(flow.id, 'editing');
  });
  useEffect(() => {
    if (!isFocused) return;
    let isLeft = false;
    void needVideo(() => isLeft);
    return () => {
      isLeft = true;
    };
  }, [isFocused]);
  return screen;
}
