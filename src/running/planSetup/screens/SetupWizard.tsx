/*
 * Leads through five steps to a running plan and has it generated at the end. The answers are kept
 * as a draft that lies over the current goal, and each step component edits them through `change`.
 * Leaving step 3 for step 4 loads the plans to choose from, and step 5 sends the answers together
 * with the chosen plan. Where the wizard leads afterwards depends on whether it was opened while
 * signing up.
 */
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useLocalSearchParams, useRouter } from 'expo-router';

import { goOnTo } from '@/shell/firstSteps';
import { DraftNote, FormScroller, StageBar, useForm } from '@/shell/form';
import { color, space } from '@/shell/theme';
import { useIsSettling } from '@/shell/useIsSettling';
import { useLeaveGuard } from '@/shell/useLeaveGuard';
import { Button } from '@/shell/widgets/Button';
import { PinnedAction } from '@/shell/widgets/buttons/PinnedAction';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { StillView } from '@/shell/widgets/press/StillView';

import { goBack as goBackToRunning } from '../../goBack';
import { useRunningStore } from '../../store';
import { openRunning } from '../openRunning';
import { answersOf, goalPayload, openingAnswers, outdated, type WizardAnswers } from '../wizard/answers';
import { GoalStep } from '../wizard/GoalStep';
import { PlansStep } from '../wizard/PlansStep';
import { ReadyStep } from '../wizard/ReadyStep';
import { RunnerStep } from '../wizard/RunnerStep';
import { isAnswered, STEP_TITLES, stepAfter, stepBefore, type Step } from '../wizard/steps';
import { useGeneration } from '../wizard/useGeneration';
import { usePlanVariants } from '../wizard/usePlanVariants';
import { WeekStep } from '../wizard/WeekStep';

/** Asks in five steps for all that a running plan is made of. */
export function SetupWizard() {
  const router = useRouter();
  // Decides the way out: a sign-up goes on to the tutorial, anyone else to Running.
  const isSigningUp = useLocalSearchParams<{ from?: string }>().from === 'signup';
  const goal = useRunningStore((store) => store.goal);
  // Choices lie over what the running plan says, so that a plan that arrives late changes none.
  const opening: WizardAnswers & { step: 1 | 2 | 3 } = { ...openingAnswers, ...answersOf(goal), step: 1 };
  const kept = useForm('planWizard', opening);
  // What `outdated` returns replaces the kept fields, so a draft from long ago is corrected as
  // soon as it is read.
  const answers = { ...kept.form, ...outdated(kept.form) };
  // The same correction goes into the draft with the next change. The new fields come last, so
  // that a fresh choice wins over it.
  const change = (fields: Partial<typeof opening>) => kept.change((form) => ({ ...outdated(form), ...fields }));
  // The plans to choose from are asked for anew.
  const [lastSteps, setLastSteps] = useState<4 | 5 | null>(null);
  // Steps 4 and 5 win while they are open. Otherwise the kept step counts, but only if the first
  // step is answered: a draft at step 3 whose race day has passed opens at step 1.
  const step = lastSteps ?? (isAnswered(1, answers) ? answers.step : 1);
  // Only steps 1 to 3 are written to the draft. Someone who leaves at step 5 therefore comes back
  // to step 3, and passes through the loading of the plans again.
  const setStep = (next: Step) => {
    const isLast = next === 4 || next === 5;
    setLastSteps(isLast ? next : null);
    if (!isLast) change({ step: next });
  };
  // Opened by its address, or reloaded, it comes before anything else has asked for the plan.
  useEffect(() => {
    // Read straight from the store, since it matters only once, on opening. A goal that is already
    // known is not fetched again.
    const { goal: known, fetchPlan } = useRunningStore.getState();
    if (!known) void fetchPlan().catch(() => {});
  }, []);
  const plans = usePlanVariants();
  useEffect(() => {
    if (isSigningUp) void goOnTo('/running/setup-wizard?from=signup');
  }, [isSigningUp]);

  // Null where there is no step to go back to; the header's back button then leaves the wizard.
  const before = stepBefore(step, answers);
  const goBack = () => {
    if (before) setStep(before);
  };
  // The message is null unless a plan is being generated. While it is there, it replaces the label
  // of the last button, holds the view still, and turns off going back by a step.
  const { message, generate } = useGeneration();
  // The phone's own back key goes back by one step as well.
  const go = useLeaveGuard(before !== null && message === null, goBack);
  const finish = () => go(() => (isSigningUp ? router.replace('/auth/tutorial') : openRunning()));
  // For "Later" and for going back from the first step. During a sign-up this leads on to the
  // tutorial as well, with the draft left as it is.
  const leave = () => (isSigningUp ? finish() : go(goBackToRunning));
  const isSettling = useIsSettling(step);
  const loadPlans = () => void plans.load(goalPayload(answers));
  const goOn = () => {
    const next = stepAfter(step, answers);
    // Asks only on the way from step 3 to 4, with the answers as they stand now. Coming back from
    // step 5 keeps the plans and the choice made among them.
    if (step === 3 && next === 4) loadPlans();
    setStep(next);
  };
  const start = async () => {
    // The last button isn't disabled during the work, so a second tap has to end here.
    if (message !== null) return;
    const isBeginner = answers.goalType === 'beginner';
    // A beginner's request has no number of runs and a fixed "gradual" progression, whatever the
    // plans hold. For others the number comes from the chosen plan, or is null without one. The
    // race goes along only if it was picked as an event.
    const isDone = await generate({
      request: {
        ...goalPayload(answers),
        runs_per_week: isBeginner ? null : (plans.chosen?.runsPerWeek ?? null),
        progression: isBeginner ? 'gradual' : plans.progression,
      },
      race: answers.pickedEventId ? { eventId: answers.pickedEventId, distanceM: answers.raceDistanceM } : null,
    });
    // After a failure the wizard stays on step 5 with its draft, ready for another try.
    if (!isDone) return;
    kept.finish();
    finish();
  };

  return (
    <StillView isStill={isSettling || message !== null} style={styles.screen}>
      <ScreenHeader
        title={STEP_TITLES[step - 1]!}
        onBack={before ? goBack : leave}
        actions={
          <>
            {lastSteps === null && <DraftNote of={kept} />}
            <Button label="Later" kind="text" size="small" onPress={leave} />
          </>
        }
      >
        <StageBar count={STEP_TITLES.length} active={step} />
      </ScreenHeader>
      <FormScroller
        page={step}
        contentContainerStyle={styles.content}
        footer={
          step === 5 ? (
            <PinnedAction label={message ?? '⚡ Generate my plan'} onPress={() => void start()} />
          ) : (
            <PinnedAction label="Continue" disabled={!isAnswered(step, answers) || plans.isLoading} onPress={goOn} />
          )
        }
      >
        {step === 1 && <GoalStep answers={answers} change={change} />}
        {step === 2 && <RunnerStep answers={answers} change={change} />}
        {step === 3 && <WeekStep answers={answers} change={change} />}
        {step === 4 && <PlansStep plans={plans} onRetry={loadPlans} />}
        {step === 5 && <ReadyStep answers={answers} plans={plans} />}
      </FormScroller>
    </StillView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { paddingTop: space.l, paddingBottom: space.xxl, paddingHorizontal: space.l },
});
