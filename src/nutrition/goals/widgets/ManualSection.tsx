/*
 * Lets somebody type calories and macros themselves, below a row with the saved targets. The draft
 * comes from GoalsScreen, where other sections can clear it, while reading, checking and saving
 * happen here. Saving goes through the store, so the row and the untouched fields follow the new
 * goal.
 */
import { appAlert } from '@/shell/dialog/appAlert';
import { DraftNote, type Form } from '@/shell/form';
import { useWork } from '@/shell/useWork';
import { Button } from '@/shell/widgets/Button';

import type { Macros } from '../../records';
import { useNutritionStore } from '../../store';
import { Section } from '../../widgets/Section';
import { StatRow } from '../../widgets/StatRow';
import { macroTexts, readTargets, type TargetTexts } from '../targets';
import { NumberFields } from './NumberFields';

const LABELS: Record<keyof Macros, string> = {
  calories: 'Daily calories (kcal)',
  protein_g: 'Protein (g)',
  carbs_g: 'Carbs (g)',
  fat_g: 'Fat (g)',
};

/** For those who know what they need. */
export function ManualSection({ draft }: { draft: Form<TargetTexts<keyof Macros>> }) {
  const goal = useNutritionStore((store) => store.goal);
  const updateGoal = useNutritionStore((store) => store.updateGoal);
  const { isBusy, run } = useWork({ alert: 'Error' });
  const isKnown = useNutritionStore((store) => store.known.goal);
  // `form` is what the fields show, saved values included; `typed` holds only what somebody has
  // entered.
  const { form, typed, change, letGo } = draft;
  // The saved targets, not the draft: the row keeps showing 2000 while 2100 is being typed.
  const now = macroTexts(goal);

  const saveGoals = () => {
    // As with the limits: a field may only be empty because the targets couldn't be loaded.
    const targets = readTargets(isKnown ? form : typed);
    // Must come before the look at the calories, as null means a field couldn't be read and
    // already says so.
    if (!targets) return;
    // Stops an empty field, a typed 0, and calories left untouched while the goal isn't loaded,
    // where `typed` has no entry for them.
    if (!targets.calories) return appAlert('Missing info', 'Please enter a calorie target.');
    void run(
      async () => {
        await updateGoal(targets);
        // Reached only after a successful save. Until then the draft keeps what was typed.
        letGo(form);
        appAlert('Saved', 'Your macro goals have been updated.');
      },
      () => 'Could not save goals. Try again.',
    );
  };

  return (
    <Section
      isLarge
      title="Set manually"
      beside={<DraftNote of={draft} />}
      text="Override with your own targets if you already know what you need."
    >
      {!!goal && goal.calories > 0 && (
        <StatRow
          isSmall
          stats={[
            { value: now.calories, unit: 'kcal', label: 'Calories' },
            { value: now.protein_g, unit: 'g', label: 'Protein' },
            { value: now.carbs_g, unit: 'g', label: 'Carbs' },
            { value: now.fat_g, unit: 'g', label: 'Fat' },
          ]}
        />
      )}
      <NumberFields labels={LABELS} placeholder="0" texts={form} onChange={change} />
      <Button kind="tonal" size="large" stretch label="Save Goals" busy={isBusy} onPress={saveGoals} />
    </Section>
  );
}
