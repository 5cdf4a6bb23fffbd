/*
 * Shows the plan's current week from top to bottom: goal and projection, remarks on readiness and
 * pace, warnings, then the sessions and strength days with the check-in below. The wording comes
 * from the plan's text helpers, so this card mostly decides which remarks appear. Runs and
 * readiness lead to other screens by the router, while a strength day is handed back to the
 * parent.
 */
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { bandColor } from '@/health/readiness/bands';
import { radius, size, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Icon } from '@/shell/widgets/Icon';
import { inkValue } from '@/shell/widgets/look/ink';
import { Touchable } from '@/shell/widgets/Touchable';

import type { RunPlanGoal, RunPlanWeek, StrengthDay } from '../../plan';
import { CheckInButton } from './CheckInButton';
import { paceAdjustText, planTitle, projectionText, warningsOf } from './planTexts';
import { SessionRow, StrengthRow } from './SessionRow';

/**
 * Goal and week are both required, so whoever draws the card has to settle first that there is a
 * plan.
 */
export interface PlanWeekCardProps {
  goal: RunPlanGoal;
  week: RunPlanWeek;
  onStrength(day: StrengthDay): void;
}

/** The whole week, and why it is as it is. */
export function PlanWeekCard({ goal, week, onStrength }: PlanWeekCardProps) {
  const router = useRouter();
  // Kept in a variable because it is both the condition and the text: without an adjustment there
  // is no line.
  const paceAdjust = paceAdjustText(week);
  // The praise for the pace gives way as soon as the week has a distanceNote, even if the pace is
  // on point. Sessions are keyed and opened by their day, so a schedule needs one session per day
  // at most; the warnings are keyed by their own text.
  return (
    <View style={styles.card}>
      <View>
        <View style={styles.head}>
          <AppText type="head" role="heading" aria-level={2} style={styles.title}>
            {planTitle(goal, week)}
          </AppText>
          <Button
            label="Edit"
            name="Edit plan"
            kind="text"
            size="small"
            onPress={() => router.push('/running/goal-setup')}
          />
        </View>
        <AppText type="small" color="soft">
          {projectionText(goal, week)}
        </AppText>
      </View>
      {!!week.readiness?.note && <Readiness {...week.readiness} onPress={() => router.push('/wellness')} />}
      {week.paceInsight?.status === 'on_point' && !week.distanceNote && (
        <AppText type="small" color="good">
          ✓ Pace on point — your recent runs match their target paces
        </AppText>
      )}
      {paceAdjust && (
        <AppText type="small" color="soft">
          {paceAdjust}
        </AppText>
      )}
      {warningsOf(week).map((warning) => (
        <AppText key={warning} type="small" color="warn">
          {warning}
        </AppText>
      ))}
      <View>
        {week.schedule.map((session) => (
          <SessionRow
            key={session.day}
            session={session}
            onPress={() => router.push({ pathname: '/running/session', params: { day: session.day } })}
          />
        ))}
        {week.strengthDays.map((strength) => (
          <StrengthRow key={strength.day} strength={strength} onPress={() => onStrength(strength)} />
        ))}
      </View>
      <CheckInButton />
    </View>
  );
}

/**
 * Drawn only where there is a note. The note is cut to one line, and a press leads to the wellness
 * screen. The dot needs a plain colour for its background, so the band's colour goes through
 * inkValue first.
 */
const Readiness = ({ band, note, onPress }: { band: string; note: string; onPress(): void }) => (
  <Touchable role="button" onPress={onPress} style={styles.readiness}>
    <View style={[styles.dot, { backgroundColor: inkValue(bandColor(band)) }]} />
    <AppText type="small" numberOfLines={1} style={styles.title}>
      {note}
    </AppText>
    <Icon name="chevron-right" size={size.iconMedium} color="muted" />
  </Touchable>
);

/**
 * The negative margins in `head` let the Edit button's own space reach into the card's padding.
 * `title` only fills the free width, which is why the readiness note uses it too.
 */
const styles = StyleSheet.create({
  card: { gap: space.m, padding: space.l, ...surface.raised },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s, marginTop: -space.xs, marginRight: -space.m },
  title: { flex: 1 },
  readiness: { flexDirection: 'row', alignItems: 'center', gap: space.s, minHeight: size.touch },
  dot: { width: 10, height: 10, borderRadius: radius.pill },
});
