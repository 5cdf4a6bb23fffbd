/*
 * Lists the projected weeks of the plan, leaving out the current one, which has its own card. The
 * index counts from 0 and the label from 1, so index 1 reads "Week 2"; the filter doesn't renumber
 * what remains. A week without a phase simply has no pill.
 */
import { StyleSheet, View } from 'react-native';

import { countOf, shortDate } from '@/core/format';
import { planPhaseColor, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Card } from '@/shell/widgets/Card';

import type { PlanOutlookWeek } from '../../races/records';
import { capitalized } from '../../capitalized';

/** The weeks after this one. */
export const OutlookCard = ({ weeks }: { weeks: readonly PlanOutlookWeek[] }) => (
  <Card title="THE WEEKS AHEAD · PROJECTED">
    {weeks
      .filter(({ current }) => !current)
      .map((week) => (
        <View key={week.index} style={styles.week}>
          <View style={styles.texts}>
            <AppText type="bodyStrong">{`Week ${week.index + 1} · ${shortDate(week.weekStart)}`}</AppText>
            <AppText type="small" color="muted">
              {`${week.targetKm} km · longest run ${week.longRunKm} km · ${countOf(week.runsPerWeek, 'run')}`}
            </AppText>
          </View>
          {!!week.phase && <Phase phase={week.phase} />}
        </View>
      ))}
    <AppText type="small" color="muted">
      Projections, not promises — every week the plan re-reads what you actually ran and adjusts. The current week is
      always the real one.
    </AppText>
  </Card>
);

/**
 * The phase is a plain string here, so it may be one the theme has no colours for.
 */
function Phase({ phase }: { phase: string }) {
  // The `in` check is what allows the cast: a phase the theme doesn't know takes the colours of
  // `other`, where a bare lookup would give undefined and fail at colors.ground.
  const colors = phase in planPhaseColor ? planPhaseColor[phase as keyof typeof planPhaseColor] : planPhaseColor.other;
  return (
    <View style={[styles.pill, { backgroundColor: colors.ground, borderColor: colors.line }]}>
      <AppText type="caption" color={colors.text} numberOfLines={1} style={styles.phase}>
        {capitalized(phase)}
      </AppText>
    </View>
  );
}

/**
 * The pill may take up to 40% of the row and its text is cut to one line, so a long phase can't
 * squeeze out the week's numbers.
 */
const styles = StyleSheet.create({
  week: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  texts: { flex: 1, gap: 2 },
  pill: { maxWidth: '40%', paddingVertical: 3, paddingHorizontal: 10, borderWidth: 1, borderRadius: radius.pill },
  phase: { fontWeight: '700' },
});
