import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { lateComponent } from '@/shell/lateComponent';
import { color, duration, maxAppWidth, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Eased } from '@/shell/widgets/Eased';
import { IconButton } from '@/shell/widgets/IconButton';
import { TopLayer } from '@/shell/widgets/TopLayer';
import { useInsets } from '@/shell/widgets/useInsets';

const CodeCamera = lateComponent(async () => (await import('@/native/barcodeScanner')).barcodeScanner.CodeCamera);
const KINDS = ['qr'] as const;

export interface TrainerScannerProps {
  onCode(code: string): void;
  onFailure(): void;
  onClose(): void;
}

/** Mount it once the camera is allowed, and only while it is open. */
export function TrainerScanner({ onCode, onFailure, onClose }: TrainerScannerProps) {
  const screen = useWindowDimensions();
  const insets = useInsets();
  return (
    <TopLayer label="Scan Trainer QR Code" onRequestClose={onClose}>
      <Eased at={1} enters="cubic" translateY={[screen.height, 0]} duration={duration.slow} style={styles.page}>
        <View style={styles.camera}>
          <CodeCamera kinds={KINDS} onCode={onCode} onFailure={onFailure} />
        </View>
        <View style={[styles.over, { paddingTop: insets.top + space.s, paddingBottom: insets.bottom + space.xxl }]}>
          <IconButton
            round
            size={size.touch}
            icon="close"
            label="Close"
            color="text"
            ground="smoke"
            onPress={onClose}
          />
          <View style={styles.middle}>
            <View style={styles.frame}>
              <View style={[styles.corner, styles.top, styles.left]} />
              <View style={[styles.corner, styles.top, styles.right]} />
              <View style={[styles.corner, styles.bottom, styles.left]} />
              <View style={[styles.corner, styles.bottom, styles.right]} />
            </View>
          </View>
          <View style={styles.texts}>
            <AppText type="head" role="heading" align="center">
              Scan Trainer QR Code
            </AppText>
            <AppText align="center">Point the camera at your trainer&apos;s QR code</AppText>
          </View>
        </View>
      </Eased>
    </TopLayer>
  );
}

const CORNER = 36;
const EDGE = 4;

const styles = StyleSheet.create({
  page: { flex: 1, width: '100%', maxWidth: maxAppWidth, alignSelf: 'center', backgroundColor: color.ground },
  camera: { position: 'absolute', inset: 0 },
  over: { flex: 1, paddingHorizontal: space.l, pointerEvents: 'box-none' },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  frame: { width: 240, height: 240 },
  corner: { position: 'absolute', width: CORNER, height: CORNER, borderColor: color.accent },
  top: { top: 0, borderTopWidth: EDGE },
  bottom: { bottom: 0, borderBottomWidth: EDGE },
  left: { left: 0, borderLeftWidth: EDGE },
  right: { right: 0, borderRightWidth: EDGE },
  texts: { gap: space.xs, padding: space.l, borderRadius: radius.card, backgroundColor: color.smoke },
});
