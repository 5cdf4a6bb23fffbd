/*
 * Shows the camera across the page, with a light switch, a title, a close button, an aiming frame
 * and the caller's children laid on top. The light is the caller's state; only the failure of the
 * camera is kept here. Codes go from the camera straight to onCode, and repeats are not filtered
 * on the way. When the camera fails, a message appears in the frame while the close button and the
 * children stay usable.
 */
import { useState, type ReactNode } from 'react';
import { KeyboardAvoidingView, StyleSheet, useWindowDimensions, View } from 'react-native';

import type { CodeKind } from '@/native/barcodeScanner/types';
import { lateComponent } from '@/shell/lateComponent';
import { color, duration, maxAppWidth, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Eased } from '@/shell/widgets/Eased';
import { IconButton } from '@/shell/widgets/IconButton';
import { TopLayer } from '@/shell/widgets/TopLayer';
import { useInsets } from '@/shell/widgets/useInsets';

interface CodeScannerProps {
  /**
   * Serves both as the heading and as the label of the layer.
   */
  title: string;
  kinds: readonly CodeKind[];
  /** While it is missing, the camera reads nothing. */
  onCode?(code: string): void;
  isTorchOn: boolean;
  /**
   * Gets the state that is wanted, the opposite of isTorchOn; the button and the light change once
   * the caller passes it back.
   */
  onTorch(isOn: boolean): void;
  /**
   * Called by the close button and by the layer's own request to close. Nothing hides itself here:
   * the caller has to unmount the scanner.
   */
  onClose(): void;
  /** Stands below the frame. */
  children?: ReactNode;
}

/**
 * The import runs when the loader is called, not when this module is loaded. It stands outside the
 * component because one created during a render would be a new type each time, and the camera
 * would be mounted anew.
 */
const CodeCamera = lateComponent(async () => (await import('@/native/barcodeScanner')).barcodeScanner.CodeCamera);

/** The whole screen is what the camera sees. Mount it once the camera is allowed, and only while it is open. */
export function CodeScanner({ title, kinds, onCode, isTorchOn, onTorch, onClose, children }: CodeScannerProps) {
  // The height is where the page slides in from: in a window 800 high the shift runs from 800 to
  // 0.
  const screen = useWindowDimensions();
  // Added to the padding of the controls alone, so that they keep clear of the screen's edges
  // while the camera still fills the page.
  const insets = useInsets();
  // Not set back once true: another try at the camera needs a new mount.
  const [hasFailed, setHasFailed] = useState(false);
  return (
    <TopLayer label={title} onRequestClose={onClose}>
      <Eased at={1} enters="cubic" translateY={[screen.height, 0]} duration={duration.slow} style={styles.page}>
        <View style={styles.camera}>
          <CodeCamera kinds={kinds} onCode={onCode} torch={isTorchOn} onFailure={() => setHasFailed(true)} />
        </View>
        <KeyboardAvoidingView
          behavior="padding"
          style={[styles.over, { paddingTop: insets.top + space.s, paddingBottom: insets.bottom + space.l }]}
        >
          <View style={styles.head}>
            <IconButton
              round
              size={size.touch}
              icon={isTorchOn ? 'flashlight' : 'flashlight-off'}
              label={isTorchOn ? 'Turn the light off' : 'Turn the light on'}
              color={isTorchOn ? 'onAccent' : 'text'}
              ground={isTorchOn ? 'accent' : 'smoke'}
              onPress={() => onTorch(!isTorchOn)}
            />
            <View style={styles.title}>
              <AppText type="head" role="heading" align="center">
                {title}
              </AppText>
            </View>
            <IconButton
              round
              size={size.touch}
              icon="close"
              label="Close"
              color="text"
              ground="smoke"
              onPress={onClose}
            />
          </View>
          <View style={styles.middle}>
            <View style={styles.frame}>
              {hasFailed && (
                <AppText type="small" role="alert" align="center">
                  The camera could not be started. Another app may be using it.
                </AppText>
              )}
            </View>
          </View>
          {children}
        </KeyboardAvoidingView>
      </Eased>
    </TopLayer>
  );
}

/**
 * The camera is taken out of the flow and fills the page, so the controls that follow it are drawn
 * on top. The middle lets touches through, since it is there for aiming. The frame is just a
 * drawing: its size is not passed to the camera, so changing it does not change where a code is
 * read.
 */
const styles = StyleSheet.create({
  page: { flex: 1, width: '100%', maxWidth: maxAppWidth, alignSelf: 'center', backgroundColor: color.ground },
  camera: { position: 'absolute', inset: 0 },
  over: { flex: 1, paddingHorizontal: space.l },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: {
    paddingVertical: space.s,
    paddingHorizontal: space.l,
    borderRadius: radius.pill,
    backgroundColor: color.smoke,
  },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  frame: {
    alignItems: 'center',
    justifyContent: 'center',
    width: '84%',
    height: 168,
    padding: space.l,
    borderWidth: 3,
    borderColor: color.accent,
    borderRadius: radius.card,
  },
});
