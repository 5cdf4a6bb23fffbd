/*
 * Sums up the answers and the chosen plan without changing either. Title, target, day and tuning
 * texts are worked out by summaryTexts, while the chosen variant feeds the chart and the figures.
 * Parts that depend on missing data are left out, so the page also works without a plan.
 */
import { StyleSheet, View } from 'react-native';

import { SectionCard } from '@/shell/form';
import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import type { WizardAnswers } from './answers';
import { PROGRESSIONS, WEEKDAYS } from './choices';
import { Hint } from './Hint';
import { daysText, summaryTitle, targetText, tunedTexts } from './summaryTexts';
import type { PlanVariants } from './usePlanVariants';
import type { PlanVariant } from './variants';
import { VolumeChart } from './VolumeChart';

interface ReadyStepProps {
  answers: WizardAnswers;
  plans: PlanVariants;
}

/**
 * The volume card needs both a chosen variant and a goal other than beginner, so a beginner sees
 * no volume even if a variant is chosen.
 */
export function ReadyStep({ answers, plans: { chosen, progression } }: ReadyStepProps) {
  const target = targetText(answers);
  const tuned = tunedTexts(answers);
  // The lookup has no fallback: a progression without an entry in PROGRESSIONS would make the
  // destructuring throw and the whole step fail, even when no plan is chosen and the label is not
  // needed.
  const { label } = PROGRESSIONS.find(({ key }) => key === progression)!;
  return (
    <View>
      <View style={styles.summary}>
        <AppText type="title" role="heading" aria-level={2}>
          {summaryTitle(answers)}
        </AppText>
        {target && <AppText color="soft">{target}</AppText>}
      </View>
      {chosen && answers.goalType !== 'beginner' && (
        <SectionCard title="YOUR VOLUME, WEEK BY WEEK">
          <VolumeChart weeklyKm={chosen.weeklyKm} />
          <Figures {...chosen} />
          <Hint>{`${label} progression — volume never jumps more than 1.25× what you actually ran.`}</Hint>
        </SectionCard>
      )}
      <SectionCard title="YOUR WEEK">
        <Week {...answers} />
        <Hint>{daysText(answers)}</Hint>
      </SectionCard>
      {tuned.length > 0 && (
        <SectionCard title="TUNED TO YOU">
          <View style={styles.lines}>
            {tuned.map((line) => (
              <AppText key={line} color="soft">
                {line}
              </AppText>
            ))}
          </View>
        </SectionCard>
      )}
    </View>
  );
}

/**
 * Gets the variant's fields by spread. The number of weeks is no field of its own but the length
 * of weeklyKm, so twelve entries show as 12.
 */
function Figures({ runsPerWeek, weeklyKm, peakKm, peakLongKm }: PlanVariant) {
  // The const assertion keeps each row a pair of caption and value instead of a loose array of
  // both types. Captions double as React keys and have to differ from each other.
  const figures = [
    ['RUNS / WEEK', runsPerWeek],
    ['WEEKS', weeklyKm.length],
    ['PEAK KM', peakKm],
    ['LONGEST RUN', peakLongKm],
  ] as const;
  return (
    <View style={styles.figures}>
      {figures.map(([caption, value]) => (
        <View key={caption} style={styles.figure}>
          <AppText type="figureM">{value}</AppText>
          <AppText type="over" color="muted" style={styles.caption}>
            {caption}
          </AppText>
        </View>
      ))}
    </View>
  );
}

const Week = ({ isAnyDay, chosenDays }: WizardAnswers) => (
  <View style={styles.week}>
    {WEEKDAYS.map((name, day) => {
      // The index counts from Monday as 0, like chosenDays. Days picked earlier stay in the
      // answers when isAnyDay is switched on, so it has to be checked first or they would still be
      // filled. With isAnyDay off and chosenDays [1, 3], Tue and Thu are filled; with it on, all
      // seven get the dimmer accent.
      const isChosen = !isAnyDay && chosenDays.includes(day);
      return (
        <View key={name} style={[styles.day, isAnyDay && styles.anyDay, isChosen && styles.chosenDay]}>
          <AppText type="caption" color={isChosen ? 'onAccent' : isAnyDay ? 'accentDim' : 'muted'} style={styles.name}>
            {name}
          </AppText>
        </View>
      );
    })}
  </View>
);

/**
 * The styles anyDay and chosenDay override colors of day and therefore have to follow it in the
 * style array.
 */
const styles = StyleSheet.create({
  summary: {
    gap: space.xs,
    marginBottom: space.m,
    padding: space.l,
    borderWidth: 1,
    borderColor: color.accentLine,
    borderRadius: radius.card,
    backgroundColor: color.accentGround,
  },
  figures: { flexDirection: 'row', gap: space.s, marginTop: space.l },
  figure: { flex: 1 },
  caption: { letterSpacing: 0 },
  week: { flexDirection: 'row', gap: space.xs },
  day: {
    flex: 1,
    alignItems: 'center',
    paddingVertical: space.s,
    borderWidth: 1,
    borderColor: color.line,
    borderRadius: radius.field,
  },
  anyDay: { borderColor: color.accentLine },
  chosenDay: { borderColor: color.accent, backgroundColor: color.accent },
  name: { fontWeight: '700' },
  lines: { gap: space.s },
});
