/*
 * Edits the daily limits for fiber, sugar and sodium, apart from the macros. It keeps its own
 * draft, so a calculation or another diet style doesn't discard what is typed here.
 */
import { appAlert } from '@/shell/dialog/appAlert';
import { DraftNote, useForm } from '@/shell/form';
import { useWork } from '@/shell/useWork';
import { Button } from '@/shell/widgets/Button';

import { useNutritionStore } from '../../store';
import { Section } from '../../widgets/Section';
import { limitTexts, readTargets, type Limit } from '../targets';
import { NumberFields } from './NumberFields';

const LABELS: Record<Limit, string> = {
  fiber_goal_g: 'Fiber min (g)',
  sugar_cap_g: 'Sugar max (g)',
  sodium_cap_mg: 'Sodium max (mg)',
};
const FAILED = 'Could not save. Check the values and try again.';

export function LimitsSection() {
  const goal = useNutritionStore((store) => store.goal);
  const isKnown = useNutritionStore((store) => store.known.goal);
  const updateGoal = useNutritionStore((store) => store.updateGoal);
  const { isBusy, run } = useWork({ alert: 'Error' });
  const draft = useForm('nutrientLimits', limitTexts(goal));
  const { form, typed, change, letGo } = draft;

  // With the goal loaded all three limits are sent, and an empty one as 0. Without it only typed
  // fields are: 30 for fiber alone sends just `fiber_goal_g`, leaving sugar and sodium as the
  // server has them.
  const saveLimits = () => {
    // An empty field takes a limit away, unless it is empty because the limits couldn't be loaded.
    const limits = readTargets(isKnown ? form : typed);
    // No dialog is needed, as the unreadable field shows its own message.
    if (!limits) return;
    void run(
      async () => {
        // Saving comes before letting go, so a failed save keeps the typed text for another try.
        await updateGoal(limits);
        letGo(form);
        appAlert('Saved', 'Secondary targets updated.');
      },
      () => FAILED,
    );
  };

  return (
    <Section
      isLarge
      title="Secondary targets"
      beside={<DraftNote of={draft} />}
      text="Optional. Fiber is a daily minimum; sugar and sodium are ceilings. Leave a field empty to not track it."
    >
      <NumberFields labels={LABELS} placeholder="—" texts={form} onChange={change} />
      <Button kind="tonal" size="large" stretch label="Save Targets" busy={isBusy} onPress={saveLimits} />
    </Section>
  );
}
