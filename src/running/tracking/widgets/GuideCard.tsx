import { StyleSheet, View } from 'react-native';

import { space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { ProgressBar } from '@/shell/widgets/waiting/ProgressBar';

import { formatPaceRange } from '../../format';
import type { GuideSegment } from '../guide';

export interface GuideCardProps {
  guide: readonly GuideSegment[];
  /** The guide's length once all is done. */
  stepIndex: number;
  /** Of the current step, from 0 to 1. */
  progress: number;
  /** False where the target is shown elsewhere. */
  showsPace?: boolean;
}

/** What the runner is to do now, and next. Nothing for a run without guidance. */
export function GuideCard({ guide, stepIndex, progress, showsPace = true }: GuideCardProps) {
  const step = guide[stepIndex];
  const next = guide[stepIndex + 1];
  if (guide.length === 0) return null;
  if (!step) {
    return (
      <View style={styles.card}>
        <AppText type="title">Structure complete ✓</AppText>
        <AppText color="soft">Finish whenever you're ready.</AppText>
      </View>
    );
  }
  const target = showsPace ? formatPaceRange(step.paceLo, step.paceHi) : '';
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <AppText type="over" color="soft">
          NOW · {stepIndex + 1}/{guide.length}
        </AppText>
        {target !== '' && <AppText color="soft">target {target}</AppText>}
      </View>
      <AppText type="title" color={step.hard ? 'accent' : 'text'} numberOfLines={2} style={styles.step}>
        {step.label}
      </AppText>
      <ProgressBar label={step.label} value={Math.round(progress * 100) / 100} />
      {next && (
        <AppText color="muted" numberOfLines={1}>
          Next: {next.label}
        </AppText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: space.s, padding: space.l, ...surface.raised },
  // Where lines are counted, what hangs below the last one is cut off.
  step: { paddingBottom: space.xs },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: 22 },
});
