/*
 * Shows the camera's stream in a video element and turns a tap on it into a point for focusing.
 * The picture is fitted whole into the frame, so it may have empty bars, and a front camera's
 * picture is mirrored; the tap is corrected for both. A ring marks the tapped place for a moment.
 */
import { useEffect, useRef, useState, type MouseEvent } from 'react';
import { StyleSheet, View } from 'react-native';

import type { BrowserCamera } from '@/native/exerciseCamera/browserCamera';
import { color, radius, size } from '@/shell/theme';

import { usePinchZoom } from './usePinchZoom';

/** What the camera sees, whole: so the person sees whether the feet are in it. Two fingers zoom, a tap focuses. */
export function CameraPicture({ camera, onPicture }: { camera: BrowserCamera; onPicture(): void }) {
  const video = useRef<HTMLVideoElement>(null);
  const pinch = usePinchZoom(camera.zoom);
  const [focus, setFocus] = useState<{ left: number; top: number } | null>(null);

  // A stream is set on the element itself, and again whenever another camera comes.
  useEffect(() => {
    video.current!.srcObject = camera.stream;
  }, [camera]);
  // Another tap clears the former timer, so the newest ring gets its full time.
  useEffect(() => {
    if (!focus) return;
    const timer = setTimeout(() => setFocus(null), FOCUS_SHOWN_MS);
    return () => clearTimeout(timer);
  }, [focus]);

  const focusAt = ({ clientX, clientY }: MouseEvent) => {
    const { left, top, width, height } = video.current!.getBoundingClientRect();
    const { videoWidth, videoHeight } = video.current!;
    // The scale of "contain": an 800 by 1600 picture in a 400 by 900 frame gets 0.5 and leaves
    // bars of 50 above and below. A tap 25 from the top gives a y of about -0.03, which is outside
    // the picture and ignored.
    const scale = Math.min(width / videoWidth, height / videoHeight);
    const x = 0.5 + (clientX - left - width / 2) / (videoWidth * scale);
    const y = 0.5 + (clientY - top - height / 2) / (videoHeight * scale);
    if (!camera.focusAt || x < 0 || x > 1 || y < 0 || y > 1) return;
    // The mirroring is only on the screen, so 0.2 from the left is 0.8 for the camera. The ring
    // stays unmirrored, where the finger was.
    camera.focusAt(camera.isFront ? 1 - x : x, y);
    setFocus({ left: clientX - left, top: clientY - top });
  };

  return (
    <View style={styles.frame}>
      <video
        ref={video}
        autoPlay
        playsInline
        muted
        onPlaying={onPicture}
        onClick={focusAt}
        {...pinch}
        style={{
          width: '100%',
          height: '100%',
          objectFit: 'contain',
          touchAction: 'none',
          transform: camera.isFront ? 'scaleX(-1)' : undefined,
        }}
      />
      {focus && <View style={[styles.focus, focus]} />}
    </View>
  );
}

const FOCUS_SHOWN_MS = 800;
/**
 * Half of this is the ring's negative margin, which centres it on the tap.
 */
const FOCUS_SIZE = size.touch + 20;

const styles = StyleSheet.create({
  frame: { position: 'absolute', inset: 0 },
  focus: {
    position: 'absolute',
    width: FOCUS_SIZE,
    height: FOCUS_SIZE,
    margin: -FOCUS_SIZE / 2,
    borderWidth: 2,
    borderColor: color.text,
    borderRadius: radius.pill,
    pointerEvents: 'none',
  },
});
