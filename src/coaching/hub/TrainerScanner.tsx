/*
 * Sets up the shared code scanner for trainer codes, with its own title and hint. What is read
 * goes to onCode unchecked; handleScanResult in useTrainerScan tests the prefix.
 */
import { StyleSheet, View } from 'react-native';

import { CodeScanner } from '@/shell/scanner/CodeScanner';
import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

/**
 * Outside the component, so that each render passes the same array.
 */
const KINDS = ['qr'] as const;

export interface TrainerScannerProps {
  onCode(code: string): void;
  onClose(): void;
}

export const TrainerScanner = (props: TrainerScannerProps) => (
  <CodeScanner {...props} title="Scan Trainer QR Code" kinds={KINDS} shape="square">
    <View style={styles.hint}>
      <AppText align="center">Point the camera at your trainer&apos;s QR code</AppText>
    </View>
  </CodeScanner>
);

const styles = StyleSheet.create({
  hint: { padding: space.l, borderRadius: radius.card, backgroundColor: color.smoke },
});
