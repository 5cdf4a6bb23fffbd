import { useCallback, useEffect, useMemo, useRef } from 'react';
import { Platform, StyleSheet } from 'react-native';
import { Camera, CameraView, type BarcodeScanningResult } from 'expo-camera';

import type { CodeCameraProps } from './types';

export async function askForCamera(): Promise<boolean> {
  // Not every browser tells.
  const known = await Camera.getCameraPermissionsAsync().catch(() => undefined);
  return known?.granted || (await Camera.requestCameraPermissionsAsync()).granted;
}

export function CodeCamera({ kinds, onCode, onFailure, torch = false }: CodeCameraProps) {
  // In the browser the camera goes on calling the functions that it was first given, and starts again for new ones.
  const latest = useRef({ onCode, onFailure });
  useEffect(() => {
    latest.current = { onCode, onFailure };
  });
  const report = useCallback(({ data }: BarcodeScanningResult) => latest.current.onCode?.(data), []);
  const fail = useCallback(() => latest.current.onFailure?.(), []);
  const settings = useMemo(() => ({ barcodeTypes: [...kinds] }), [kinds]);
  return (
    <CameraView
      style={styles.camera}
      facing="back"
      enableTorch={torch}
      barcodeScannerSettings={settings}
      onBarcodeScanned={READS_ALWAYS || onCode ? report : undefined}
      onMountError={fail}
    />
  );
}

/** A phone's camera starts again, dark for a moment, whenever it is to read or to rest. */
const READS_ALWAYS = Platform.OS !== 'web';

const styles = StyleSheet.create({ camera: { flex: 1 } });
