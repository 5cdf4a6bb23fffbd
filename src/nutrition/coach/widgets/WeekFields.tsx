/*
 * Two sections of the coach's form: the rhythm of normal, light and fast days, and the extra
 * calories for training days. The values live in the caller's `form`, and each control sends a
 * patch through `change` with just the field it edits. Dots, summary and the fast-day input all
 * read the same `weekPlan`, so one tap updates them together. The calories input exists only while
 * at least one day is a fast.
 */
import { View } from 'react-native';

import { FieldProblem, FormInput } from '@/shell/form';
import { AppText } from '@/shell/widgets/AppText';

import { ChoiceCards } from '../../widgets/ChoiceCards';
import { Section } from '../../widgets/Section';
import { TRAINING_BOOSTS } from '../choices';
import { FAST_DAY } from '../form';
import type { FormProps } from '../FormProps';
import { countDays, cycleDay, weekText } from '../week';
import { WeekDots } from './WeekDots';

/** Which days get more than others. `problem` is what is wrong with them. */
export function WeekFields({ form, change, problem }: FormProps & { problem: string }) {
  // An empty text hides the whole block beneath the dots. `problem` stands in that block, so it is
  // seen only together with a summary.
  const summary = weekText(form.weekPlan);
  return (
    <>
      <Section
        title="WEEKLY RHYTHM"
        text="Tap a day to cycle: normal → light (75%) → fast. Calories cut on fast and light days are moved onto your normal days, so your weekly total — and your progress — stays the same."
      >
        <WeekDots plan={form.weekPlan} onPress={(day) => change({ weekPlan: cycleDay(form.weekPlan, day) })} />
        {!!summary && (
          <View>
            <AppText type="small">{summary}</AppText>
            <FieldProblem problem={problem} />
          </View>
        )}
        {countDays(form.weekPlan, 'fast') > 0 && (
          <FormInput
            label="Fast-day calories"
            number={FAST_DAY}
            value={form.fastCals}
            onChangeText={(fastCals) => change({ fastCals })}
            trailing={<AppText color="muted">kcal</AppText>}
          />
        )}
      </Section>
      <Section
        title="FUEL TRAINING DAYS"
        text="Moves extra calories (mostly carbs) onto the days you're scheduled to train — taken from rest days, so the weekly total doesn't change. Uses your running plan's days and any assigned lifting plan."
      >
        <ChoiceCards
          inOneRow
          label="Fuel training days"
          options={TRAINING_BOOSTS}
          value={form.trainingBoost}
          onChange={(trainingBoost) => change({ trainingBoost })}
        />
      </Section>
    </>
  );
}
