/*
 * Puts together what matters today: runs not yet saved, weather, readiness, the plan's session and
 * the quick workouts. What is shown of the plan hangs on usePlanWeek: while isKnown is false a
 * placeholder stands in, so nobody is invited to start a plan they may already have. Once it is
 * known, the goal and the week decide between the way to the full plan and the invitation to start
 * one.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { useRouter } from 'expo-router';

import { ReadinessCard } from '@/health/readiness/widgets/ReadinessCard';
import { WeatherStrip } from '@/health/weather/WeatherStrip';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import { useRunningStore } from '../store';
import { UnsavedRuns } from '../unsaved/UnsavedRuns';
import { usePlanWeek } from '../usePlanWeek';
import { QuickWorkoutShowcase } from '../widgets/QuickWorkoutShowcase';
import { Unknown } from '../widgets/Unknown';
import { PlanBanner, StartPlanBanner } from './PlanBanner';
import type { SegmentProps } from './SegmentProps';
import { SegmentScroll } from './SegmentScroll';
import { PlanToday } from './today/PlanToday';

/**
 * The segment can't switch tabs itself, as the chosen one is the dashboard's state.
 */
interface TodaySegmentProps extends SegmentProps {
  /** Leads to the plan's own segment. */
  onShowPlan(): void;
}

/** The heights of the week, the race and today's session. */
const EXPECTED = [113, 36, 288];

/** Today's session, why it is there, and the ways to begin. */
export function TodaySegment({ onShowPlan, ...scroll }: TodaySegmentProps) {
  // The goal comes straight from the store and the week through the hook, so each can be there
  // without the other. A week without a goal shows PlanToday and also StartPlanBanner, while the
  // full plan's banner needs both.
  const goal = useRunningStore((store) => store.goal);
  const { week, isKnown } = usePlanWeek();
  return (
    <SegmentScroll {...scroll}>
      <UnsavedRuns />
      <WeatherStrip />
      <ReadinessCard />
      {!isKnown && <Unknown part="plan" heights={EXPECTED} onRetry={scroll.onRefresh} />}
      {isKnown && week && <PlanToday goal={goal} week={week} />}
      <QuickStart />
      {isKnown && goal && week && (
        <PlanBanner
          icon="calendar-month-outline"
          title="Full plan"
          description="This week's schedule and every week ahead"
          onPress={onShowPlan}
        />
      )}
      {isKnown && !(goal && week) && <StartPlanBanner />}
    </SegmentScroll>
  );
}

/** Many drawings that never change: drawn once, however often the plan does. */
const QuickStart = memo(function QuickStart() {
  // Without props, memo finds nothing changed when the segment draws again. The key of the picked
  // workout travels as the `quick` parameter to the same live screen that the header opens without
  // one.
  const router = useRouter();
  return (
    <>
      <AppText type="over" color="muted" role="heading" aria-level={2} style={styles.heading}>
        QUICK START · GUIDED GPS WORKOUTS
      </AppText>
      <QuickWorkoutShowcase onPick={({ key }) => router.push({ pathname: '/running/live', params: { quick: key } })} />
    </>
  );
});

const styles = StyleSheet.create({ heading: { marginTop: space.m } });
