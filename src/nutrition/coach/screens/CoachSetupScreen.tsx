/*
 * Lets somebody set or change their goal, saves it in two requests and can turn the coaching off.
 * The form shows the draft's changes laid over what the store knows of the coach, and comparing
 * the two decides whether there is anything to save. Saving first checks the form, then sends the
 * setup and the week in that order; the draft is finished and the screen closed only when both
 * went through. If loading fails before anything is known, a retry takes the place of the form.
 */
import { StyleSheet, View } from 'react-native';
import { useNavigation } from 'expo-router';

import { useProfileStore } from '@/core/profile/store';
import { rememberViewer } from '@/core/session/viewer';
import { appAlert } from '@/shell/dialog/appAlert';
import { DraftNote, FormScroller, useForm } from '@/shell/form';
import { color, space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { PinnedAction } from '@/shell/widgets/buttons/PinnedAction';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { NotLoaded } from '@/shell/widgets/waiting/NotLoaded';

import { goBack } from '../../goBack';
import { useNutritionStore } from '../../store';
import { useFirstLoad } from '../../useFirstLoad';
import { Section } from '../../widgets/Section';
import { BodyNeeded } from '../../widgets/BodyNeeded';
import { whileTracking } from '../../widgets/whileTracking';
import { CHECK_IN_INTERVALS } from '../choices';
import { formOf, formProblem, rhythmProblem, serializeForm, setupOf, targetProblem, weekOf } from '../form';
import { EatingFields } from '../widgets/EatingFields';
import { GoalFields } from '../widgets/GoalFields';
import { OptionCards } from '../widgets/OptionCards';
import { WeekFields } from '../widgets/WeekFields';

/**
 * Shown when saving fails without an explanation from the server; the tests expect the server's
 * own `detail` in its place.
 */
const NOT_SAVED = 'Could not save your goal. Add weight and height to your profile first.';

/** What somebody tells the calorie coach. */
export const CoachSetupScreen = whileTracking(function CoachSetup() {
  const navigation = useNavigation();
  const coaching = useNutritionStore((store) => store.coaching);
  const isKnown = useNutritionStore((store) => store.known.coaching);
  const { fetchCoaching, setupCoaching, updateGoal, disableCoaching } = useNutritionStore.getState();
  const { isOver, retry } = useFirstLoad(fetchCoaching);
  // What is chosen lies over what the coach was told, so it also stays when only half of it could be saved.
  const told = formOf(coaching);
  const draft = useForm('calorieCoach', told);
  const { form, change } = draft;
  // `Number` turns an empty weight into 0 and unreadable text into NaN; `||` makes both null, so
  // neither counts as a weight. "72.5" becomes 72.5.
  const profileWeight = useProfileStore((profile) => Number(profile.weightKg) || null);
  const heightCm = useProfileStore((profile) => profile.heightCm);
  // The trend smooths daily swings, so the profile's weight serves only when there is no trend.
  const weightKg = coaching?.trend_weight_kg ?? profileWeight;
  const burn = coaching?.tdee ?? 0;
  // Saving and turning off are tracked apart, so that each button shows its own progress. Either
  // one disables the save button.
  const { isBusy: isSaving, run: save } = useWork({ alert: 'Error' });
  const { isBusy: isEnding, run: end } = useWork({ alert: 'Error' });

  const isOn = !!coaching?.coaching_enabled;
  // Without a coach, even an untouched form may be saved, since that starts the coaching. With
  // one, the forms are compared in serialized form, so a choice that was changed and then changed
  // back doesn't count.
  const isChanged = !isOn || serializeForm(form) !== serializeForm(told);
  const close = () => {
    // Who has gone back already must not be taken a screen further.
    if (navigation.isFocused()) goBack('/nutrition/coach');
  };

  const handleSave = async () => {
    const { goalType } = form;
    // The save button is disabled without a goal; this check also narrows the type for `setupOf`,
    // which gets the goal as a separate value.
    if (!goalType) return;
    const problem = formProblem(form, told, { weightKg, heightCm, burn });
    // Its field may be out of sight.
    if (problem) return appAlert('Please look again', problem);
    // Taken before the first request, to compare with afterwards. If somebody else is signed in by
    // then, the week isn't sent, as it would land in their account, and the screen and draft are
    // left alone.
    const isSameViewer = rememberViewer();
    // A rejection here or in `updateGoal` leaves the function before `draft.finish()`, so the
    // choices stay and a second attempt sends both parts again.
    await setupCoaching(setupOf({ ...form, goalType }));
    if (!isSameViewer()) return;
    await updateGoal(weekOf(form));
    draft.finish();
    close();
  };

  const turnOff = async () => {
    // `end` reports a failure itself and then gives a falsy result, so the draft and the screen
    // stay for another try.
    if (await end(disableCoaching, 'Could not turn off coaching. Try again.')) {
      draft.finish();
      close();
    }
  };
  const handleDisable = () =>
    appAlert('Turn off coaching?', 'Your calorie targets will stop adjusting automatically.', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Turn off', style: 'destructive', onPress: () => void turnOff() },
    ]);

  // Shared by the form and the failed state, so going back works in both. The draft's note waits
  // until the coach's goal is known.
  const header = (
    <ScreenHeader
      title="Your goal"
      onBack={() => goBack('/nutrition/coach')}
      actions={isKnown && <DraftNote of={draft} />}
    />
  );
  // The form as it opens would replace what the coach was told.
  if (!isKnown && isOver) {
    return (
      <View style={styles.screen}>
        {header}
        <NotLoaded what="Your goal" onRetry={retry} />
      </View>
    );
  }
  const labelOfRest = isChanged ? 'Update program' : 'No changes yet';
  // Also reached while loading is still under way: the fields can be used already, but the save
  // button stays busy until the goal is known. What is chosen meanwhile lies over the answer when
  // it arrives.
  return (
    <View style={styles.screen}>
      {header}
      <FormScroller
        contentContainerStyle={styles.content}
        footer={
          <PinnedAction
            label={isSaving ? 'Saving…' : isOn ? labelOfRest : 'Start coaching'}
            busy={!isKnown}
            disabled={isSaving || isEnding || !form.goalType || !isChanged}
            onPress={() => void save(handleSave, NOT_SAVED)}
          />
        }
      >
        <AppText color="soft">
          The coach learns your real daily burn from your weight trend and food logs, then keeps your calorie target on
          track. Adjustments happen at weekly check-ins.
        </AppText>
        <BodyNeeded from="coach" weightKg={weightKg} />
        <GoalFields form={form} change={change} problem={targetProblem(form, told, { weightKg, heightCm })} />
        <EatingFields form={form} change={change} />
        <WeekFields form={form} change={change} problem={rhythmProblem(form, burn)} />
        <Section title="CHECK-IN FREQUENCY">
          <OptionCards
            options={CHECK_IN_INTERVALS}
            value={form.interval}
            onChange={(interval) => change({ interval })}
          />
          <AppText type="small" color="muted">
            Weekly is the sweet spot: enough new weigh-ins and meals for the estimate to move meaningfully, without
            chasing daily noise.
          </AppText>
        </Section>
        {isOn && <Button kind="text" stretch label="Turn off coaching" busy={isEnding} onPress={handleDisable} />}
      </FormScroller>
    </View>
  );
});

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { gap: space.xl, paddingTop: space.s, paddingHorizontal: space.l, paddingBottom: space.xxl },
});
