/*
 * Lets somebody choose an activity level and a fitness goal, saves both to the profile and then
 * has the targets recalculated. The order matters, because the recalculation is given no arguments
 * and the choices reach it only by way of the profile. New targets also replace whatever was typed
 * in the manual fields.
 */
import { useProfileStore } from '@/core/profile/store';
import { rememberViewer } from '@/core/session/viewer';
import { appAlert } from '@/shell/dialog/appAlert';
import { DraftNote, PrimaryButton, useForm } from '@/shell/form';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';

import { useNutritionStore } from '../../store';
import { BodyNeeded } from '../../widgets/BodyNeeded';
import { ChoiceCards } from '../../widgets/ChoiceCards';
import { Section } from '../../widgets/Section';
import { ACTIVITY_LEVELS, FITNESS_GOALS } from '../choices';
import type { ReplaceTargets } from '../ReplaceTargets';

const FAILED = 'Could not calculate. Make sure weight and height are set in your profile.';

/** Works the targets out from the profile, once two of its answers are there. */
export function CalculateSection({ replaceTargets }: { replaceTargets: ReplaceTargets }) {
  const activityLevel = useProfileStore((profile) => profile.activityLevel);
  const fitnessGoal = useProfileStore((profile) => profile.fitnessGoal);
  // Starts from the answers in the profile. A choice stays in this draft until the button is
  // pressed.
  const draft = useForm('calculatedGoals', { activityLevel, fitnessGoal });
  const { form, change, letGo } = draft;
  const { isBusy, run } = useWork({ alert: 'Could not calculate' });
  // An empty string stands for a question not yet answered, and the button waits for both.
  const isComplete = form.activityLevel !== '' && form.fitnessGoal !== '';

  const calculate = async () => {
    // Taken before the first wait, so that it remembers who pressed the button.
    const isSameViewer = rememberViewer();
    await useProfileStore.getState().updateProfile(form);
    // If somebody else is signed in by now, their targets must not be recalculated and no dialog
    // should tell them so.
    if (!isSameViewer()) return;
    // The choices are in the profile from here on, so the draft can go even if the recalculation
    // below fails.
    letGo(form);
    // Going through `replaceTargets` drops the manual draft as well, or typed text would keep
    // covering the calculated targets.
    await replaceTargets(useNutritionStore.getState().recalculateGoal);
    appAlert('Done', 'Macro goals updated from your profile.');
  };

  return (
    <Section
      isLarge
      title="Calculate automatically"
      beside={<DraftNote of={draft} />}
      text="We'll use your weight, height, age, activity level and goal to calculate your daily targets using the Mifflin-St Jeor formula."
    >
      <BodyNeeded from="goals" />
      <Section title="Activity level" level={3}>
        <ChoiceCards
          label="Activity level"
          options={ACTIVITY_LEVELS}
          value={form.activityLevel}
          onChange={(value) => change({ activityLevel: value })}
        />
      </Section>
      <Section title="Goal" level={3}>
        <ChoiceCards
          label="Goal"
          options={FITNESS_GOALS}
          value={form.fitnessGoal}
          onChange={(value) => change({ fitnessGoal: value })}
        />
      </Section>
      <PrimaryButton
        label="Calculate & Apply"
        loading={isBusy}
        disabled={!isComplete}
        onPress={() => void run(calculate, FAILED)}
      />
      {!isComplete && (
        <AppText type="small" color="muted">
          Select both activity level and goal above to enable calculation.
        </AppText>
      )}
    </Section>
  );
}
