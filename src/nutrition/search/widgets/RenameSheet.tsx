/*
 * Lets somebody rename a meal template in a sheet. What is typed lives in a form draft, and both
 * the button and the keyboard's submit key go through `save`.
 */
import { DraftNote, useForm } from '@/shell/form';
import { useWork } from '@/shell/useWork';
import { Button } from '@/shell/widgets/Button';
import { Field } from '@/shell/widgets/Field';
import { Sheet } from '@/shell/widgets/layers/Sheet';

import type { MealTemplate } from '../../foodRecords';
import { useNutritionStore } from '../../store';

/**
 * Counts typed characters, before the spaces at the ends are trimmed.
 */
const LONGEST = 60;

export function RenameSheet({ template, onClose }: { template: MealTemplate; onClose(): void }) {
  const updateTemplate = useNutritionStore((store) => store.updateTemplate);
  // The draft is tied to the template's id and starts from its present name.
  const kept = useForm('mealTemplate', { name: template.name }, template.id);
  const { isBusy, run } = useWork({ alert: 'Error' });
  const save = async () => {
    // A name of nothing but spaces ends here, without a request or a message.
    const name = kept.form.name.trim();
    if (!name) return;
    const isDone = await run(
      () => updateTemplate(template.id, { name }),
      () => 'Could not rename the template.',
    );
    // After a failure the sheet stays open and the draft unfinished, so the typed name isn't lost.
    if (!isDone) return;
    kept.finish();
    onClose();
  };
  return (
    <Sheet
      title="Rename template"
      beside={<DraftNote of={kept} />}
      onClose={onClose}
      footer={<Button label="Save" size="large" stretch busy={isBusy} onPress={() => void save()} />}
    >
      <Field
        label="Name"
        autoFocus
        maxLength={LONGEST}
        value={kept.form.name}
        onChangeText={(name) => kept.change({ name })}
        onSubmitEditing={() => void save()}
      />
    </Sheet>
  );
}
