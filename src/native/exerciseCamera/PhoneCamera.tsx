import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState, type Ref } from 'react';
import { Linking, StyleSheet } from 'react-native';
import { Camera, CameraView } from 'expo-camera';

import { lifecycle } from '../lifecycle';

/** A clip has a minute at most. A camera that somebody forgot must not fill the phone. */
const MAX_SECONDS = 5 * 60;

export interface PhoneCameraHandle {
  /** Resolves with the file's address after `stop`, when the time is up, and when a call takes the camera away. */
  record(): Promise<string>;
  stop(): void;
}

export interface PhoneCameraProps {
  ref: Ref<PhoneCameraHandle>;
  isFront: boolean;
  isLit: boolean;
  /** In parts of the most that the camera can do. */
  zoom: number;
  hasSound: boolean;
  /** Also after each change of the camera. */
  onReady(): void;
  onFail(): void;
}

/** Shows what the camera sees, whole. */
export function PhoneCamera({ ref, isFront, isLit, zoom, hasSound, onReady, onFail }: PhoneCameraProps) {
  const view = useRef<CameraView>(null);
  useImperativeHandle(ref, () => ({
    async record() {
      const recorded = await view.current?.recordAsync({ maxDuration: MAX_SECONDS });
      if (!recorded) throw new Error('The camera gave no video.');
      return recorded.uri;
    },
    stop: () => view.current?.stopRecording(),
  }));
  return (
    <CameraView
      ref={view}
      mode="video"
      videoQuality="720p"
      // It shows the whole picture only when it knows its shape.
      ratio="16:9"
      facing={isFront ? 'front' : 'back'}
      mirror={isFront}
      enableTorch={isLit}
      zoom={zoom}
      mute={!hasSound}
      onCameraReady={onReady}
      onMountError={onFail}
      style={StyleSheet.absoluteFill}
    />
  );
}

export interface CameraPermission {
  /** "refused": the phone asks no more, only its settings help. Undefined while nobody has answered yet. */
  picture?: 'granted' | 'refused';
  hasSound: boolean;
}

/** Asks for the camera and then for the microphone, without which a video has no sound. */
async function ask(): Promise<CameraPermission> {
  const { granted, canAskAgain } = await Camera.requestCameraPermissionsAsync();
  if (!granted) return { picture: canAskAgain ? undefined : 'refused', hasSound: false };
  const sound = await Camera.requestMicrophonePermissionsAsync().catch(() => ({ granted: false }));
  return { picture: 'granted', hasSound: sound.granted };
}

/** `onRefuse` is called when somebody says no for now. */
export function useCameraPermission(onRefuse: () => void): CameraPermission {
  const [permission, setPermission] = useState<CameraPermission>({ hasSound: false });
  const refuse = useEffectEvent(onRefuse);
  useEffect(() => {
    let isGone = false;
    void ask().then((found) => {
      if (isGone) return;
      setPermission(found);
      if (!found.picture) refuse();
    });
    return () => {
      isGone = true;
    };
  }, []);
  const isRefused = permission.picture === 'refused';
  useEffect(() => {
    if (!isRefused) return;
    // Whoever comes back from the settings may have allowed it there. Only then it is asked for again: the question takes
    // the app from the front for a moment, even where the phone answers by itself.
    const stop = lifecycle.subscribe(async (state) => {
      if (state !== 'active' || !(await Camera.getCameraPermissionsAsync()).granted) return;
      stop();
      setPermission(await ask());
    });
    return stop;
  }, [isRefused]);
  return permission;
}

export const openCameraSettings = (): Promise<void> => Linking.openSettings();
