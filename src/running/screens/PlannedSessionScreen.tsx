/*
 * Shows one day of the current plan week, chosen by the `day` route parameter. The week comes from
 * usePlanWeek, and the store's fetchPlan is called when the screen is shown without a week or when
 * the reader retries. A session that is found is drawn in full; "not found" is said only of a plan
 * that is known, and an unknown plan gets a placeholder instead.
 */
import { useCallback } from 'react';
import { useLocalSearchParams } from 'expo-router';
import { ScrollView, StyleSheet, View } from 'react-native';

import { logFailure } from '@/core/logFailure';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, space } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { AppText } from '@/shell/widgets/AppText';
import { Card } from '@/shell/widgets/Card';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { goBack } from '../goBack';
import type { RunPlanDay } from '../plan';
import { PlannedVsActual } from '../session/PlannedVsActual';
import { SessionActions } from '../session/SessionActions';
import { SessionTitle } from '../session/SessionTitle';
import { StepsCard } from '../session/StepsCard';
import { useRunningStore } from '../store';
import { usePlanWeek } from '../usePlanWeek';
import { Unknown } from '../widgets/Unknown';

/**
 * The failure ends here in the log, which is why callers may drop the promise with `void`.
 */
const loadPlan = () =>
  useRunningStore
    .getState()
    .fetchPlan()
    .catch((error: unknown) => logFailure('The plan could not be loaded', error));

/** The heights of a session's title, reason and steps. */
const EXPECTED = [116, 110, 260];

/** One session of this week's plan: why it is there, what to do, and the ways to do it. */
export function PlannedSessionScreen() {
  const { day } = useLocalSearchParams<{ day?: string }>();
  const { week, isKnown } = usePlanWeek();
  // Undefined both without a week and when no day matches; `isKnown` tells the two apart below.
  const session = week?.schedule.find((planned) => planned.day === day);
  const bottomSpace = useBottomSpace();

  // The callback depends on this boolean and not on the week, so a refreshed week does not make a
  // new callback, while a week that becomes null does and loads again.
  const isMissing = week === null;
  useLoadWhenShown(
    useCallback(() => {
      if (isMissing) void loadPlan();
    }, [isMissing]),
  );

  return (
    <View style={styles.screen}>
      <ScreenHeader title="Session" onBack={goBack} />
      <ScrollView contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}>
        {session && <Session session={session} />}
        {!session && isKnown && (
          <EmptyState icon="run" title="Session not found" message="This session isn't on the current week's plan." />
        )}
        {!isKnown && <Unknown part="plan" heights={EXPECTED} onRetry={() => void loadPlan()} />}
      </ScrollView>
    </View>
  );
}

/**
 * The parts that belong to the session get it as a prop; the goal belongs to the plan as a whole
 * and is read from the store. Without a goal the footnote is left out.
 */
function Session({ session }: { session: RunPlanDay }) {
  const goal = useRunningStore((store) => store.goal);
  return (
    <>
      <SessionTitle session={session} />
      {!!session.briefing && (
        <Card title="WHY THIS WORKOUT">
          <AppText color="soft">{session.briefing}</AppText>
        </Card>
      )}
      <StepsCard steps={session.steps} />
      <PlannedVsActual session={session} />
      <SessionActions session={session} />
      {goal && (
        <AppText type="small" color="muted" align="center" style={styles.footnote}>
          Part of your {goal.race_label} plan ·{' '}
          {goal.goal_type === 'beginner' ? 'sessions progress week by week' : 'paces adapt as you log runs'}
        </AppText>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { flexGrow: 1, gap: space.s, paddingTop: space.s, paddingHorizontal: space.l },
  footnote: { marginTop: space.s },
});
