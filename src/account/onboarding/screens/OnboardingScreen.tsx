/*
 * Walks a new member through STEPS one at a time and sends the answers at the end. The kept form
 * holds both the answers and the current step; each step component reads the answers and reports
 * changes through kept.change. Continue runs goOn, which checks, then either moves on or calls
 * save. Every way out finishes the form first and then navigates through leave, to the running
 * wizard or the tour.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { formatApiError } from '@/core/api/apiError';
import { useProfileStore } from '@/core/profile/store';
import { useAuthStore } from '@/core/session/store';
import { beginFirstSteps } from '@/shell/firstSteps';
import { ErrorBox, FormScroller, StageBar, useForm } from '@/shell/form';
import { hapticImpact } from '@/shell/haptics';
import { color, size, space } from '@/shell/theme';
import { useIsSettling } from '@/shell/useIsSettling';
import { useLeaveGuard } from '@/shell/useLeaveGuard';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { IconButton } from '@/shell/widgets/IconButton';
import { PinnedAction } from '@/shell/widgets/buttons/PinnedAction';
import { StillView } from '@/shell/widgets/press/StillView';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { type Answers, isRunner, NO_ANSWERS, problemOf } from '../answers';
import { saveAnswers } from '../saveAnswers';
import { STEPS } from '../steps';
import { BodyStep } from '../steps/BodyStep';

/**
 * An index from 0: nine steps make it 8, while the header counts from 1 and shows 9/9.
 */
const LAST_STEP = STEPS.length - 1;
const SENTENCES = { unknown: 'Something went wrong.', errorPage: 'Server error. Please try again.' };

/** Asks a new member eight short questions, so that the app can arrange itself around the answers. */
export function OnboardingScreen() {
  const router = useRouter();
  const insets = useInsets();
  const kept = useForm('firstQuestions', { ...NO_ANSWERS, step: 0 });
  // The step is split off here so that it doesn't travel with the answers into saveAnswers.
  const { step, ...answers } = kept.form;
  const [message, setMessage] = useState('');
  const { isBusy, problem, run } = useWork();
  const [isDone, setIsDone] = useState(false);
  // Also while the next screen comes: a tap would send all answers once more.
  const isSaving = isBusy || isDone;
  const isSettling = useIsSettling(step);
  const isLast = step === LAST_STEP;
  // The ! rests on step staying inside STEPS: goBack stops at 0, and goOn adds one only before the
  // last step.
  const Step = STEPS[step]!;

  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);
  const loadMe = useProfileStore((store) => store.loadMe);
  // Waits for the login, then loads the profile and begins the first steps.
  useEffect(() => {
    if (!isLoggedIn) return;
    void loadMe();
    beginFirstSteps();
  }, [isLoggedIn, loadMe]);

  // Clears the message, which belongs to the step being left.
  const goTo = (next: number) => {
    setMessage('');
    kept.change({ step: next });
  };
  // Serves the header button and the leave guard alike, so the check for a running save has to sit
  // in here and not just in the button's disabled state.
  const goBack = () => {
    if (!isSaving) goTo(Math.max(0, step - 1));
  };
  // The phone's own back key goes back by one step as well.
  const leave = useLeaveGuard(step > 0, goBack);
  // Used by "Skip setup", which sends none of the answers, and by save for those who don't run.
  const openTour = () => {
    kept.finish();
    leave(() => router.replace('/auth/tutorial'));
  };

  // Stops when isDone is set or when run reports no success. After a failure the form isn't
  // finished, so the answers stay and the button can be pressed again.
  const save = async () => {
    if (
      isDone ||
      !(await run(
        () => saveAnswers(answers),
        (error) => formatApiError(error, SENTENCES),
      ))
    )
      return;
    setIsDone(true);
    // Running among the sports is enough for the wizard, whatever else was chosen: running with
    // weightlifting opens it too, though tabsFor gives that pair the workouts tab.
    if (!isRunner(answers)) return openTour();
    kept.finish();
    leave(() => router.replace({ pathname: '/running/setup-wizard', params: { from: 'signup' } }));
  };

  const goOn = () => {
    // problemOf looks at age, weight, height and body fat, which are all typed on BodyStep, so the
    // other steps needn't be held up. The last step checks once more before sending: an age of 9
    // would stop it there.
    const mistake = Step === BodyStep || isLast ? problemOf(answers) : '';
    setMessage(mistake);
    if (mistake) return;
    hapticImpact();
    if (isLast) void save();
    else goTo(step + 1);
  };

  // A message from the check goes before the problem of a failed save, and the latter shows only
  // on the last step, where saving happens.
  return (
    <View style={styles.screen}>
      <StillView isStill={isSettling || isSaving} style={styles.screen}>
        <View style={[styles.header, { paddingTop: insets.top + space.s }]}>
          <View style={styles.back}>
            {step > 0 && (
              <IconButton
                icon="chevron-left"
                label="Go back a step"
                color="text"
                disabled={isSaving}
                onPress={goBack}
              />
            )}
          </View>
          <StageBar count={STEPS.length} active={step + 1} />
          <AppText type="small" color="muted" align="right" aria-hidden style={styles.counter}>
            {`${step + 1}/${STEPS.length}`}
          </AppText>
        </View>
        <FormScroller
          page={step}
          contentContainerStyle={styles.content}
          footer={
            <PinnedAction
              above={<ErrorBox message={message || (isLast && problem) || ''} />}
              label={!isLast ? 'Continue' : isRunner(answers) ? 'Build my plan' : "Let's go"}
              disabled={isSaving}
              busy={isSaving}
              onPress={goOn}
              below={
                !isLast && (
                  <Button
                    label="Skip setup"
                    name="Skip setup for now"
                    kind="text"
                    stretch
                    disabled={isSaving}
                    onPress={openTour}
                  />
                )
              }
            />
          }
        >
          <Step answers={answers} change={(changed: Partial<Answers>) => kept.change(changed)} />
        </FormScroller>
      </StillView>
    </View>
  );
}

/**
 * The back area has a fixed size, so the stage bar keeps its place on the first step, where there
 * is no button in it.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  header: { flexDirection: 'row', alignItems: 'center', paddingLeft: space.xs, paddingRight: space.l },
  back: { width: size.touch, height: size.touch },
  counter: { minWidth: 32, fontVariant: ['tabular-nums'] },
  content: { flexGrow: 1, paddingTop: space.m, paddingBottom: space.xxl, paddingHorizontal: space.l },
});
