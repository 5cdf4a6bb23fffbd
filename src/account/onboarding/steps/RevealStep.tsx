/*
 * Closes the questions with a greeting and the chosen sports and goal as pills. It only reads the
 * answers and never calls change; sending them is up to the screen's button.
 */
import { StyleSheet, View } from 'react-native';

import { GOAL_OPTIONS, SPORT_OPTIONS } from '@/shell/form';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { IconRing } from '@/shell/widgets/signs/IconRing';
import { Pill } from '@/shell/widgets/signs/Pill';

import { isRunner } from '../answers';
import type { StepProps } from './StepProps';

export function RevealStep({ answers }: StepProps) {
  // Trimmed, so that a name of nothing but spaces gets the greeting without a name.
  const name = answers.firstName.trim();
  // The pills follow the order of SPORT_OPTIONS, not the order of choosing, and the goal comes
  // after the sports.
  const chosen = [
    ...SPORT_OPTIONS.filter(({ value }) => answers.sports.includes(value)),
    ...GOAL_OPTIONS.filter(({ value }) => value === answers.goal),
  ];
  // The line about the running plan hangs on isRunner, the same test by which the screen opens the
  // running wizard after saving.
  return (
    <View style={styles.reveal}>
      <IconRing icon="check" />
      <AppText type="title" role="heading" align="center">
        {name ? `You're all set, ${name}!` : "You're all set!"}
      </AppText>
      <AppText color="soft" align="center" style={styles.text}>
        Your dashboard and plan will shape around this. You can change anything later in Settings.
      </AppText>
      {chosen.length > 0 && (
        <View style={styles.chosen}>
          {chosen.map(({ value, label, icon }) => (
            <Pill key={value} label={label} icon={icon} />
          ))}
        </View>
      )}
      {isRunner(answers) && (
        <AppText type="bodyStrong" align="center">
          Next: let's build your running plan →
        </AppText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  reveal: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: space.l, paddingHorizontal: space.s },
  text: { maxWidth: 300 },
  chosen: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: space.s },
});
