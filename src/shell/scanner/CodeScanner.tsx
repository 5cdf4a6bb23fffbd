/*
 * Lays the controls of a code scanner over a camera picture that fills the page: a head with title
 * and buttons, a frame to hold the code in, and below it whatever the caller passes. Codes go from
 * the camera straight to the caller's `onCode`. Whether the light is on and whether the scanner is
 * open are the caller's state, so presses are only reported. The one thing kept here is whether
 * the camera has failed.
 */
import { useState, type ReactNode } from 'react';
import { KeyboardAvoidingView, StyleSheet, useWindowDimensions, View } from 'react-native';

import type { CodeKind } from '@/native/barcodeScanner/types';

import { lateComponent } from '../lateComponent';
import { color, duration, maxAppWidth, radius, size, space } from '../theme';
import { AppText } from '../widgets/AppText';
import { Eased } from '../widgets/look/Eased';
import { IconButton } from '../widgets/IconButton';
import { TopLayer } from '../widgets/layers/TopLayer';
import { useInsets } from '../widgets/look/useInsets';

export interface CodeScannerProps {
  /**
   * Serves both as the visible heading and as the label of the layer.
   */
  title: string;
  kinds: readonly CodeKind[];
  /** Of the code that is looked for. */
  shape: 'wide' | 'square';
  /** While it is missing, the camera reads nothing. */
  onCode?(code: string): void;
  /** Without it there is no light to turn on. */
  torch?: { isOn: boolean; onTurn(isOn: boolean): void };
  /**
   * Called by the close button and when the layer asks to be closed. The scanner doesn't hide
   * itself: it stays until its owner unmounts it.
   */
  onClose(): void;
  /** Stands below the frame. */
  children?: ReactNode;
}

/**
 * Reached through a dynamic import, so this file can load without the camera's code. The import at
 * the top takes only a type, of which nothing is left at run time.
 */
const CodeCamera = lateComponent(async () => (await import('@/native/barcodeScanner')).barcodeScanner.CodeCamera);

/** The whole screen is what the camera sees. Mount it once the camera is allowed, and only while it is open. */
export function CodeScanner({ title, kinds, shape, onCode, torch, onClose, children }: CodeScannerProps) {
  // The height is the offset at which the page's entrance begins: a whole window further down,
  // then up to 0.
  const screen = useWindowDimensions();
  const insets = useInsets();
  // Goes back to false only with a new mount, so the message stays for as long as this scanner is
  // open.
  const [hasFailed, setHasFailed] = useState(false);
  // Made ahead because its side depends on the light: on the right when the torch button takes the
  // left, otherwise on the left.
  const close = (
    <IconButton round size={size.touch} icon="close" label="Close" color="text" ground="smoke" onPress={onClose} />
  );
  // The camera comes first and the controls after it, so they are drawn on top. The head has three
  // parts in either case: without a torch, an empty box of the button's width stands opposite the
  // close button and keeps the title in the middle.
  return (
    <TopLayer label={title} onRequestClose={onClose}>
      <Eased at={1} enters="cubic" translateY={[screen.height, 0]} duration={duration.slow} style={styles.page}>
        <View style={styles.camera}>
          <CodeCamera kinds={kinds} onCode={onCode} torch={torch?.isOn} onFailure={() => setHasFailed(true)} />
        </View>
        <KeyboardAvoidingView
          behavior="padding"
          style={[styles.over, { paddingTop: insets.top + space.s, paddingBottom: insets.bottom + space.l }]}
        >
          <View style={styles.head}>
            {torch ? (
              <IconButton
                round
                size={size.touch}
                icon={torch.isOn ? 'flashlight' : 'flashlight-off'}
                label={torch.isOn ? 'Turn the light off' : 'Turn the light on'}
                color={torch.isOn ? 'onAccent' : 'text'}
                ground={torch.isOn ? 'accent' : 'smoke'}
                onPress={() => torch.onTurn(!torch.isOn)}
              />
            ) : (
              close
            )}
            <View style={styles.title}>
              <AppText type="head" role="heading" align="center">
                {title}
              </AppText>
            </View>
            {torch ? close : <View style={styles.counterweight} />}
          </View>
          <View style={styles.middle}>
            <View style={[styles.frame, styles[shape]]}>
              <View style={[styles.corner, styles.top, styles.left]} />
              <View style={[styles.corner, styles.top, styles.right]} />
              <View style={[styles.corner, styles.bottom, styles.left]} />
              <View style={[styles.corner, styles.bottom, styles.right]} />
              {hasFailed && (
                <AppText type="small" role="alert" accessibilityLiveRegion="assertive" align="center">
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
 * Each corner is a square of 36 with a border of 4 on its two outer sides, which leaves the frame
 * open in between.
 */
const CORNER = 36;
const EDGE = 4;

/**
 * `styles[shape]` picks the frame's measures, so `wide` and `square` must keep the names that the
 * prop allows. The middle takes no touches, as the frame is only there to aim with.
 */
const styles = StyleSheet.create({
  page: { flex: 1, width: '100%', maxWidth: maxAppWidth, alignSelf: 'center', backgroundColor: color.ground },
  camera: { position: 'absolute', inset: 0 },
  over: { flex: 1, paddingHorizontal: space.l },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: space.s },
  title: {
    flexShrink: 1,
    paddingVertical: space.s,
    paddingHorizontal: space.l,
    borderRadius: radius.pill,
    backgroundColor: color.smoke,
  },
  counterweight: { width: size.touch },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  frame: { alignItems: 'center', justifyContent: 'center', padding: space.xl },
  wide: { width: '84%', height: 168 },
  square: { width: 240, height: 240 },
  corner: { position: 'absolute', width: CORNER, height: CORNER, borderColor: color.accent },
  top: { top: 0, borderTopWidth: EDGE },
  bottom: { bottom: 0, borderBottomWidth: EDGE },
  left: { left: 0, borderLeftWidth: EDGE },
  right: { right: 0, borderRightWidth: EDGE },
});
