/*
 * Sums up the past week's running and the present week's target in a card that can be closed. The
 * plan week brings the numbers, the functions in `reviewTexts` turn its reason and trend into
 * words, and the check-in store remembers which week was closed. Lines without data, such as the
 * distance note or the fitness line, are left out.
 */
import { StyleSheet, View } from 'react-native';

import { formatDuration } from '@/core/format';
import { formatKm } from '@/running/format';
import type { RunPlanGoal, RunPlanWeek } from '@/running/plan';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { IconButton } from '@/shell/widgets/IconButton';

import { Card } from '@/shell/widgets/Card';
import { useCheckInStore } from '../checkInStore';
import { fitnessTail, reasonText } from './reviewTexts';

export interface WeeklyReviewCardProps {
  /**
   * Carries both sides of the card: `weeklyReview` looks back at last week, the other fields
   * describe the current one.
   */
  planWeek: RunPlanWeek;
  /**
   * Needed only to name the race at the end of the fitness line; null leaves the race out.
   */
  goal: RunPlanGoal | null;
}

/** How last week's running went and what this week asks, until somebody closes it for the week. */
export function WeeklyReviewCard({ planWeek, goal }: WeeklyReviewCardProps) {
  // This hook has to stay above the early return, since React needs the same hooks in the same
  // order at each render.
  const { closedWeek, close } = useCheckInStore();
  const { distanceNote, paceInsight, targetKm, weekStart, weeklyReview: review } = planWeek;
  // Closing stores the start of the week, not a plain yes. Once the plan moves on to a week with
  // another `weekStart`, the two differ and the card shows again.
  if (!review || closedWeek === weekStart) return null;
  // Taken apart only after the check above, because a plan week may come without a review.
  const { anchorK5S, feltHard, lastWeekKm, lastWeekSessionsDone, lastWeekSessionsPlanned } = review;
  return (
    <Card
      icon="calendar-check"
      title="WEEK CHECK-IN"
      action={
        <View style={styles.close}>
          <IconButton icon="close" label="Close the week check-in" size={20} onPress={() => close(weekStart)} />
        </View>
      }
    >
      <View style={styles.lines}>
        <AppText type="small" color="soft">
          Last week: <Strong>{formatKm(lastWeekKm, 1)}</Strong>
          {` · ${lastWeekSessionsDone} of ${lastWeekSessionsPlanned} sessions${feltHard ? ' · felt hard' : ''}`}
        </AppText>
        <AppText type="small" color="soft">
          This week: <Strong>{formatKm(targetKm, 1)}</Strong>
          {` — ${reasonText(review, planWeek)}`}
        </AppText>
        {distanceNote && (
          <AppText type="small" color="warn">
            {distanceNote}
          </AppText>
        )}
        {anchorK5S !== null && (
          <AppText type="small" color="soft">
            Fitness: <Strong>{`${formatDuration(anchorK5S)} 5K`}</Strong>
            {fitnessTail(review, planWeek, goal)}
          </AppText>
        )}
        {paceInsight && paceInsight.status !== 'on_point' && (
          <AppText type="small" color="muted">
            A pace insight is waiting below — worth a look.
          </AppText>
        )}
      </View>
    </Card>
  );
}

/**
 * Takes a single string as its child, so callers join number and unit in one template, as with the
 * 5K time.
 */
const Strong = ({ children }: { children: string }) => (
  <AppText type="small" style={styles.strong}>
    {children}
  </AppText>
);

const styles = StyleSheet.create({
  // A finger has room there; the line stays as high as its text.
  close: { margin: -space.m },
  lines: { gap: space.xs },
  strong: { fontWeight: '500' },
});
