import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { OpenRecorder } from '@/native/exerciseCamera/openRecorder';
import {
  openCameraSettings,
  PhoneCamera,
  useCameraPermission,
  type PhoneCameraHandle,
} from '@/native/exerciseCamera/PhoneCamera';
import { keepPhoneRecording } from '@/native/exerciseCamera/phoneVideos';
import { EmptyState } from '@/shell/widgets/EmptyState';

import type { UseCamera } from './useCamera.types';
import { usePinchZoom } from './usePinchZoom';
import { useRecording } from './useRecording';

/** The phone counts in parts of its longest zoom, ten times for most. What lies below no zoom at all stays there. */
const ZOOM = { min: 0.1, max: 1 };

const failures = {
  notAllowed: 'Trenix needs the camera to record an exercise. Allow it when the phone asks, then try again.',
  taken: 'The camera could not be started. Close other apps that use it, then try again.',
  lost: 'The recording broke off. Please try again.',
};

export const useCamera: UseCamera = (recorder: OpenRecorder) => {
  const fail = (reason: keyof typeof failures) => recorder.fail(new Error(failures[reason]));
  const camera = useRef<PhoneCameraHandle>(null);
  const permission = useCameraPermission(() => fail('notAllowed'));
  const recording = useRecording<string>(
    (uri) => void recorder.finish(() => keepPhoneRecording(uri)),
    () => fail('lost'),
  );
  const [isFront, setIsFront] = useState(false);
  const [isLit, setIsLit] = useState(false);
  const [isReady, setIsReady] = useState(false);
  const [zoom, setZoom] = useState(ZOOM.min);
  const pinch = usePinchZoom({ ...ZOOM, set: setZoom });

  const { phase, seconds, start, stop } = recording;
  const isAllowed = permission.picture === 'granted';
  const flip = () => {
    setIsLit(false);
    setIsReady(false);
    setIsFront(!isFront);
  };
  const begin = () => ({ recorded: camera.current!.record(), stop: () => camera.current?.stop() });
  return {
    picture: isAllowed && (
      <View {...pinch} style={StyleSheet.absoluteFill}>
        <PhoneCamera
          ref={camera}
          isFront={isFront}
          isLit={isLit}
          zoom={zoom}
          hasSound={permission.hasSound}
          onReady={() => setIsReady(true)}
          onFail={() => fail('taken')}
        />
      </View>
    ),
    obstacle: permission.picture === 'refused' && <Refused />,
    isReady,
    phase,
    seconds,
    press: () => (phase === 'ready' ? start(begin) : stop()),
    flip: isAllowed ? flip : undefined,
    // The light is on the phone's back.
    light: !isAllowed || isFront ? undefined : { isOn: isLit, toggle: () => setIsLit(!isLit) },
  };
};

const Refused = () => (
  <View style={styles.refused}>
    <EmptyState
      icon="camera-off"
      title="The camera is switched off"
      message="Trenix may not use it. Allow the camera in the phone's settings, then come back."
      actions={[{ label: 'Open settings', onPress: () => void openCameraSettings() }]}
    />
  </View>
);

const styles = StyleSheet.create({ refused: { ...StyleSheet.absoluteFill, justifyContent: 'center' } });
