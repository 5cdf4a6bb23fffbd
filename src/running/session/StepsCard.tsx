/*
 * Lists the steps of a session in one card, a row for each. Amounts, recovery and pace arrive as
 * finished texts from the helpers, and a recovery or pace that is empty takes its line with it.
 */
import { StyleSheet, View } from 'react-native';

import { color, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Card } from '@/shell/widgets/Card';
import { Icon, type IconName } from '@/shell/widgets/Icon';

import { formatPaceRange } from '../format';
import type { RunStep } from '../plan';
import { recoveryBetween, stepAmount } from './stepTexts';

/**
 * The keys are plain strings, so a kind that is not listed gives undefined although the type
 * promises an icon. Step falls back to 'run' then.
 */
const stepIcons: Record<string, IconName> = {
  warmup: 'thermometer-low',
  work: 'lightning-bolt',
  recover: 'walk',
  cooldown: 'snowflake',
};

/**
 * The index can serve as key as long as a row keeps no state of its own. Without steps the card
 * remains, with its title alone.
 */
export const StepsCard = ({ steps }: { steps: readonly RunStep[] }) => (
  <Card title="THE SESSION">
    {steps.length > 0 && (
      <View style={styles.steps}>
        {steps.map((step, index) => (
          <Step key={index} step={step} isFirst={index === 0} />
        ))}
      </View>
    )}
  </Card>
);

function Step({ step, isFirst }: { step: RunStep; isFirst: boolean }) {
  // Six times 800 m with 90 s of rest gives "1:30 min jog recovery between reps"; without
  // repetitions or rest this is null.
  const recovery = recoveryBetween(step);
  const pace = formatPaceRange(step.paceLoSPerKm, step.paceHiSPerKm);
  return (
    <View style={[styles.step, !isFirst && styles.parted]}>
      <Icon
        name={stepIcons[step.kind] ?? 'run'}
        size={size.iconMedium}
        color={step.kind === 'work' ? 'accent' : 'muted'}
      />
      <View style={styles.label}>
        <AppText type="bodyStrong">{step.label}</AppText>
        {recovery && (
          <AppText type="small" color="muted">
            {recovery}
          </AppText>
        )}
      </View>
      <View style={styles.amount}>
        <AppText type="figureS" align="right">
          {stepAmount(step)}
        </AppText>
        {pace !== '' && (
          <AppText type="small" color="soft" align="right">
            {pace}
          </AppText>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  // The rows have air of their own.
  steps: { marginVertical: -space.s },
  step: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: size.field, paddingVertical: space.s },
  parted: { borderTopWidth: 1, borderColor: color.divider },
  label: { flex: 1, gap: 2 },
  amount: { flexShrink: 0 },
});
