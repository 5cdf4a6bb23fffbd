/*
 * Shows a coach's plans as a list, or one of them in the builder, within a single route. The plans
 * live in the store; the screen itself only remembers which id is open. A client's id in the route
 * adds an assign action to each card, which leads through a dialog back to the coaching screen.
 * The list is loaded when the screen shows and again when the builder closes.
 */
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocalSearchParams, useRouter, useSegments } from 'expo-router';

import { FormScroller } from '@/shell/form/FormScroller';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, space } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import type { CoachingPlan } from '../planRecords';
import { AssignDialog } from '../plans/AssignDialog';
import { PlanBuilder } from '../plans/builder/PlanBuilder';
import { NewPlanForm } from '../plans/NewPlanForm';
import { PlanCard } from '../plans/PlanCard';
import { goBack } from '../schedule/goBack';
import { useCoachingStore } from '../store';
import { Waiting } from '../widgets/Waiting';

const load = () => useCoachingStore.getState().loadMyPlans();

/** A coach's plans: to write, or with a client's id to choose one for them. */
export function CoachingPlanScreen() {
  const plans = useCoachingStore((store) => store.myPlans);
  const [openId, setOpenId] = useState<string | null>(null);
  // Looked up at each render, so the builder gets the store's newest copy of the plan. An id that
  // the list lacks shows the list instead.
  const open = plans.find(({ id }) => id === openId);
  // The screen outlives a visit. Who comes back wants to choose, perhaps a plan for a client.
  const [group, , page] = useSegments() as string[];
  // React repeats the render at once when state is set here, so the old builder doesn't flash up.
  // The check of openId ends the repetition. Home in the tabs closes the plan, while a
  // conversation outside the tabs group leaves it open.
  if (openId && group === '(tabs)' && page !== 'coaching_plan') setOpenId(null);
  useLoadWhenShown(load);
  // The list returns at once with what the store has; the load then brings in what the builder
  // changed.
  const closeBuilder = useCallback(() => {
    setOpenId(null);
    void load();
  }, []);
  return open ? <PlanBuilder plan={open} onBack={closeBuilder} /> : <Plans plans={plans} onOpen={setOpenId} />;
}

/**
 * This part unmounts while the builder is open, so its form and dialog are closed when the list
 * returns.
 */
function Plans({ plans, onOpen }: { plans: readonly CoachingPlan[]; onOpen(planId: string): void }) {
  const router = useRouter();
  // Route parameters are texts, so the dialog below gets the id as a number: '3' becomes 3.
  const { clientId, clientName = '' } = useLocalSearchParams<{ clientId?: string; clientName?: string }>();
  // Anything but true shows the waiting block, and only false marks it as failed. The empty state
  // needs true, so that a list not yet loaded isn't taken for an empty one.
  const isKnown = useCoachingStore((store) => store.known.myPlans);
  const [isCreating, setIsCreating] = useState(false);
  // Only cards with an assign action set this, and they have one only when the route names a
  // client.
  const [assigned, setAssigned] = useState<CoachingPlan | null>(null);
  const bottomSpace = useBottomSpace();

  return (
    <View style={styles.screen}>
      <ScreenHeader title="Workout Plans" onBack={goBack} backLabel="Coaching" />
      <FormScroller contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}>
        <AppText color="soft" style={styles.about}>
          {clientId
            ? `Tap a plan to assign to @${clientName}`
            : 'Create plans and build training days for your clients'}
        </AppText>
        {isCreating ? (
          <NewPlanForm onClose={() => setIsCreating(false)} onCreated={(plan) => onOpen(plan.id)} />
        ) : (
          <View style={styles.add}>
            <Button
              kind={clientId ? 'line' : 'solid'}
              size="large"
              stretch
              icon="plus"
              label="New Plan"
              onPress={() => setIsCreating(true)}
            />
          </View>
        )}
        {!isKnown && (
          <Waiting what="Your plans" height={112} hasFailed={isKnown === false} onRetry={() => void load()} />
        )}
        {isKnown && plans.length === 0 && !isCreating && (
          <EmptyState
            icon="clipboard-text-outline"
            title="No plans yet"
            message="Create your first training plan above"
          />
        )}
        {plans.map((plan) => (
          <PlanCard
            key={plan.id}
            plan={plan}
            onOpen={() => onOpen(plan.id)}
            onAssign={clientId ? () => setAssigned(plan) : undefined}
          />
        ))}
      </FormScroller>
      {assigned && (
        <AssignDialog
          plan={assigned}
          clientId={Number(clientId)}
          clientName={clientName}
          onClose={() => setAssigned(null)}
          onAssigned={() => router.navigate('/(tabs)/profile/coaching')}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { gap: space.s, paddingHorizontal: space.l, paddingTop: space.s },
  about: { marginBottom: space.s },
  add: { marginBottom: space.s },
});
