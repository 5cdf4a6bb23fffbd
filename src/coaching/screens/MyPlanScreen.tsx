/*
 * Shows a client the assigned plan, week by week, followed by the trainer's notes. Polling loads
 * the plan and the notes into the store, and the screen picks one of three contents from there:
 * the plan, a message that none is assigned, or a waiting block that can also report a failure.
 * Nothing here changes the plan.
 */
import { useMemo, type ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { countOf } from '@/core/format';
import { Unknown } from '@/shell/widgets/waiting/Unknown';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Pill } from '@/shell/widgets/signs/Pill';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import type { CoachingPlan } from '../planRecords';
import { ClientDay } from '../plans/ClientDay';
import { TrainerNotes } from '../plans/TrainerNotes';
import { weeksOf } from '../plans/weeks';
import { goBack } from '../schedule/goBack';
import { useCoachingStore } from '../store';
import { usePolling } from '../usePolling';
import { NoTrainerYet } from '../widgets/NoTrainerYet';

const PAUSE_MS = 30_000;

function load(): Promise<unknown> {
  // Both loads run side by side. The retry button below calls this same function, so it fetches
  // the notes as well.
  const { loadActivePlan, loadMyCoachNotes } = useCoachingStore.getState();
  return Promise.all([loadActivePlan(), loadMyCoachNotes()]);
}

/** The plan that a coach gave the viewer, to read. */
export function MyPlanScreen() {
  // An active plan that is missing, or has no details, counts as no plan here.
  const plan = useCoachingStore((store) => store.activePlan?.planDetail);
  const isKnown = useCoachingStore((store) => store.known.activePlan);
  const bottomSpace = useBottomSpace();
  usePolling(load, PAUSE_MS);

  const content = (): ReactNode => {
    // This comes first, so that a plan in the store stays on screen whatever the state of the last
    // load.
    if (plan) return <Plan plan={plan} />;
    // Only a known answer may say that no plan is assigned; before that, its absence proves
    // nothing.
    if (isKnown) {
      return (
        <NoTrainerYet
          icon="clipboard-text-outline"
          title="No plan assigned yet"
          message="Your trainer will assign a plan once you're connected"
        />
      );
    }
    // False means that the load failed. While there is no result yet, the block only waits, with
    // three placeholders of the given heights.
    return (
      <Unknown what="Your plan" heights={[96, 240, 240]} hasFailed={isKnown === false} onRetry={() => void load()} />
    );
  };
  return (
    <View style={styles.screen}>
      <ScreenHeader title="My Plan" onBack={goBack} backLabel="Coaching" />
      <ScrollView tabIndex={0} contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}>
        {content()}
      </ScrollView>
    </View>
  );
}

/**
 * Only rendered with a plan at hand, so it needs no checks for a missing one. A plan without days
 * still shows its title, facts and notes, with a hint in place of the weeks.
 */
function Plan({ plan }: { plan: CoachingPlan }) {
  const notes = useCoachingStore((store) => store.myCoachNotes);
  // Grouped again only when the days are a new array, not when just the notes change.
  const weeks = useMemo(() => weeksOf(plan.days), [plan.days]);
  return (
    <>
      <AppText type="head" role="heading" aria-level={2}>
        {plan.title}
      </AppText>
      {plan.description !== '' && <AppText color="soft">{plan.description}</AppText>}
      <View style={styles.facts}>
        <Pill icon="calendar-week" label={countOf(plan.durationWeeks, 'week')} color="soft" />
        <Pill icon="whistle" label={`by @${plan.coachUsername}`} color="soft" />
      </View>
      {weeks.length === 0 && (
        <EmptyState
          icon="clipboard-text-outline"
          title="No training days yet"
          message="They show up here as soon as your trainer adds them."
        />
      )}
      {weeks.map(({ number, days }) => (
        <View key={number} style={styles.week}>
          <AppText type="over" color="muted" role="heading" aria-level={2}>
            WEEK {number}
          </AppText>
          {days.map((day) => (
            <ClientDay key={day.id} day={day} />
          ))}
        </View>
      ))}
      <TrainerNotes notes={notes} />
    </>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { gap: space.s, paddingHorizontal: space.l, paddingTop: space.s },
  facts: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  week: { gap: space.s, marginTop: 20 },
});
