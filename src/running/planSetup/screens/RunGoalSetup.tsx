/*
 * Edits the goal of the running plan on one screen and sends it to the store, with a way on to the
 * full wizard. The stored goal prefills the form, the user's choices lie over it, and `GoalFields`
 * draws the questions. Saving checks the race fields, sends the request, and only after success
 * finishes the draft and closes. `PlanChanges` at the bottom closes the screen in the same way.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { refusalOr } from '@/core/api/apiError';
import { appAlert } from '@/shell/dialog/appAlert';
import { DraftNote, FormScroller, PickerField, PrimaryButton, useForm } from '@/shell/form';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { goBack, useClose } from '../../goBack';
import { useRunningStore } from '../../store';
import { formOf, goalRequest, openingForm, type GoalForm } from '../goalForm';
import { GoalFields } from '../GoalFields';
import { PlanChanges } from '../PlanChanges';

/** The short form of a plan's goal. The wizard asks for all the rest. */
export function RunGoalSetup() {
  const router = useRouter();
  const bottomSpace = useBottomSpace();
  // Null as long as no goal is known. The fields then count on 7 available days, as they do for a
  // goal with an empty list of days, so that no note about too few days appears for lack of an
  // answer.
  const goal = useRunningStore((store) => store.goal);
  const fetchPlan = useRunningStore((store) => store.fetchPlan);
  const setupPlan = useRunningStore((store) => store.setupPlan);
  // Built again on each render, so a goal that loads late still fills the fields nobody has
  // touched. `formOf` has to come after `openingForm` to win over the defaults; with no goal it
  // adds nothing.
  const kept = useForm<GoalForm>('raceGoal', { ...openingForm, ...formOf(goal) });
  const { form, change } = kept;
  const { isBusy, run } = useWork({ alert: 'Error' });
  // A tap while the screen closes would change the plan once more.
  const [isSaved, setIsSaved] = useState(false);

  // A failed load is dropped without a word, since the form can be filled in without the old plan.
  useEffect(() => void fetchPlan().catch(() => {}), [fetchPlan]);

  const close = useClose();
  // Reads `isRace`, which is declared further down. That works because this runs on a tap, after
  // the render has set it; calling it during the render would throw.
  const handleSave = async () => {
    if (isRace && !form.raceDistanceM) return appAlert('Pick a race', 'Choose your race distance.');
    // The save button is disabled for a missing distance but not for a missing date, so this alert
    // is what tells the user about the date.
    if (isRace && !form.raceDate) return appAlert('Pick a date', 'Choose your race day from the calendar.');
    // After a failure the draft stays and the button can be tapped again.
    if (!(await run(() => setupPlan(goalRequest(form)), refusalOr('Could not save your goal.')))) return;
    setIsSaved(true);
    // Comes after the save has succeeded, so a refused goal doesn't cost the user what was filled
    // in.
    kept.finish();
    close();
  };
  const isRace = form.goalType === 'race';

  return (
    <View style={styles.screen}>
      <ScreenHeader title="Training plan" onBack={goBack} actions={<DraftNote of={kept} />} />
      <FormScroller contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}>
        <AppText color="soft">
          The plan reads your logged runs each week — paces come from your real fitness and volume builds from what you
          actually ran.
        </AppText>
        <PickerField
          label="Full setup wizard — race calendar, schedule, injuries, plan options"
          icon="auto-fix"
          endIcon="chevron-right"
          isSet
          wraps
          onPress={() => router.push('/running/setup-wizard')}
        />
        <GoalFields form={form} days={goal?.available_days.length || 7} change={change} />
        <View style={styles.save}>
          <PrimaryButton
            label={isBusy || isSaved ? 'Building plan…' : 'Start training'}
            disabled={isBusy || isSaved || (isRace && !form.raceDistanceM)}
            onPress={() => void handleSave()}
          />
          {goal && !goal.enabled && (
            <AppText type="small" color="muted">
              {`Your previous plan (${goal.race_label}${goal.race_date ? ` on ${goal.race_date}` : ''}) is prefilled — tap Start training to resume it.`}
            </AppText>
          )}
          <PlanChanges onDone={close} />
        </View>
      </FormScroller>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { gap: space.l, paddingTop: space.s, paddingHorizontal: space.l },
  save: { gap: space.m, marginTop: space.s },
});
