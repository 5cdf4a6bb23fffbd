/*
 * Offers the diet style and the protein target as cards and saves each choice as it is tapped,
 * with no draft and no button. The selected card comes from the goal in the store, and none is
 * selected while there is no goal.
 */
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';

import type { GoalChanges } from '../../goalRecords';
import { useNutritionStore } from '../../store';
import { ChoiceCards } from '../../widgets/ChoiceCards';
import { Section } from '../../widgets/Section';
import { DIET_STYLES, PROTEIN_LEVELS } from '../choices';
import type { ReplaceTargets } from '../ReplaceTargets';

const ABOUT = 'Changes how your calories divide into protein, carbs and fat — your calorie target stays the same.';

/** How the calories divide. Each choice is saved at once. */
export function StyleSection({ replaceTargets }: { replaceTargets: ReplaceTargets }) {
  const goal = useNutritionStore((store) => store.goal);
  const updateGoal = useNutritionStore((store) => store.updateGoal);
  const { isBusy, run } = useWork({ alert: 'Error' });
  // Runs through `replaceTargets` because another split changes the macros, and numbers typed in
  // the manual fields would hide the new ones. Both pickers share this work, so a save from either
  // marks both as busy.
  const choose = (choice: GoalChanges) =>
    void run(
      () => replaceTargets(() => updateGoal(choice)),
      () => 'Could not update diet style. Try again.',
    );
  // This style fixes the protein itself, so the cards below are disabled and a note says why.
  const hasMostProtein = goal?.diet_style === 'high_protein';

  return (
    <Section isLarge title="Diet style" text={isBusy ? `${ABOUT}  Saving…` : ABOUT}>
      <ChoiceCards
        label="Diet style"
        options={DIET_STYLES}
        value={goal?.diet_style}
        busy={isBusy}
        onChange={(value) => choose({ diet_style: value })}
      />
      <Section title="Protein target" level={3}>
        <ChoiceCards
          label="Protein target"
          options={PROTEIN_LEVELS}
          value={goal?.protein_level}
          busy={isBusy}
          disabled={hasMostProtein}
          onChange={(value) => choose({ protein_level: value })}
        />
        {hasMostProtein && (
          <AppText type="small" color="muted">
            High-protein style always uses the top protein target.
          </AppText>
        )}
      </Section>
    </Section>
  );
}
