/*
 * Draws the strength of a password as a row of four segments and gives the same number to
 * assistive technology as a progress bar.
 */
import { StyleSheet, View } from 'react-native';

import type { RecoveryPasswordAssessment } from '@/e2ee/vault/password/rules';
import { color, passwordColor, radius, space } from '@/shell/theme';

const SEGMENTS = [1, 2, 3, 4];

export function StrengthMeter({ assessment }: { assessment?: RecoveryPasswordAssessment }) {
  const isStrong = assessment?.strong ?? false;
  // Strong fills the whole row whatever the score. Otherwise the score is held between 0 and 4: 2
  // lights two segments, a missing assessment none, and -1 would count as 0.
  const filled = isStrong ? SEGMENTS.length : Math.min(Math.max(assessment?.score ?? 0, 0), SEGMENTS.length);
  const lit = { backgroundColor: isStrong ? passwordColor.strong : passwordColor.okay };
  return (
    <View
      role="progressbar"
      aria-label="Password strength"
      aria-valuemin={0}
      aria-valuemax={SEGMENTS.length}
      aria-valuenow={filled}
      style={styles.meter}
    >
      {SEGMENTS.map((segment) => (
        <View key={segment} style={[styles.segment, segment <= filled && lit]} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  meter: { flexDirection: 'row', gap: space.xs },
  segment: { flex: 1, height: 4, borderRadius: radius.pill, backgroundColor: color.control },
});
