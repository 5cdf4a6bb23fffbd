/*
 * Asks which days the runner can run and whether strength sessions are wanted, then shows the
 * rules of the week as fixed text. The answers are written through change, each press touching a
 * single field. The day chips appear only when the runner picks the days, with a hint that depends
 * on how many are chosen.
 */
import { StyleSheet, View } from 'react-native';

import { OptionCard, OptionGroup, SectionCard } from '@/shell/form';
import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';

import { hasEnoughDays, toggled } from './answers';
import { ChoiceChips } from './ChoiceChips';
import { WEEK_RULES, WEEKDAYS } from './choices';
import { Hint } from './Hint';
import type { StepProps } from './StepProps';

/**
 * The index becomes the key, so a pressed chip gives the day number that chosenDays holds.
 */
const days = WEEKDAYS.map((label, key) => ({ key, label }));
/**
 * Chip keys are strings or numbers, so the boolean includeStrength is mapped to two words. A chip
 * is selected when includeStrength equals key === 'with': for false, the key 'without' gives false
 * === false and is marked.
 */
const strengthChoices = [
  { key: 'with', label: 'Include strength days' },
  { key: 'without', label: 'Running only' },
] as const;

export function WeekStep({ answers, change }: StepProps) {
  // Switching isAnyDay on leaves chosenDays untouched, so the earlier days are back when it is
  // switched off again; goalPayload sends an empty list in the meantime. The hint stands only
  // where isAnyDay is false, so hasEnoughDays comes down to the count there: [1] asks for more
  // days, [1, 3] names 2 days.
  const { isAnyDay, chosenDays, includeStrength } = answers;
  return (
    <View>
      <SectionCard title="WHICH DAYS CAN YOU RUN?">
        <OptionGroup>
          <OptionCard
            label="Let Kavel decide"
            desc="Hard days spaced out, long run on the weekend"
            icon="auto-fix"
            selected={isAnyDay}
            onPress={() => change({ isAnyDay: true })}
          />
          <OptionCard
            label="I'll pick my days"
            desc="Sessions only land on days you choose"
            icon="calendar-check"
            selected={!isAnyDay}
            onPress={() => change({ isAnyDay: false })}
          />
        </OptionGroup>
        {!isAnyDay && (
          <View style={styles.days}>
            <ChoiceChips
              choices={days}
              isChosen={(day) => chosenDays.includes(day)}
              onPress={(day) => change({ chosenDays: toggled(chosenDays, day) })}
            />
            <Hint>
              {hasEnoughDays(answers)
                ? `Sessions will only be scheduled on these ${chosenDays.length} days.`
                : 'Pick at least 2 days.'}
            </Hint>
          </View>
        )}
      </SectionCard>
      <SectionCard
        title="STRENGTH TRAINING"
        hint="Optional S&C sessions on easy days make runners more durable — but it's your call."
      >
        <ChoiceChips
          choices={strengthChoices}
          isChosen={(key) => includeStrength === (key === 'with')}
          onPress={(key) => change({ includeStrength: key === 'with' })}
        />
      </SectionCard>
      <SectionCard title="HOW YOUR WEEK GETS BUILT">
        <View style={styles.rules}>
          {WEEK_RULES.map(({ icon, title, text }) => (
            <View key={title} style={styles.rule}>
              <Icon name={icon} size={size.iconMedium} color="soft" />
              <View style={styles.texts}>
                <AppText type="bodyStrong">{title}</AppText>
                <AppText type="small" color="muted">
                  {text}
                </AppText>
              </View>
            </View>
          ))}
        </View>
      </SectionCard>
    </View>
  );
}

const styles = StyleSheet.create({
  days: { marginTop: space.l },
  rules: { gap: space.l },
  rule: { flexDirection: 'row', gap: space.m },
  texts: { flex: 1 },
});
