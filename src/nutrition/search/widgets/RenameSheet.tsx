import { useState } from 'react';

import { useWork } from '@/shell/useWork';
import { Button } from '@/shell/widgets/Button';
import { Field } from '@/shell/widgets/Field';
import { Sheet } from '@/shell/widgets/layers/Sheet';

import type { MealTemplate } from '../../foodRecords';
import { useNutritionStore } from '../../store';

const LONGEST = 60;

export function RenameSheet({ template, onClose }: { template: MealTemplate; onClose(): void }) {
  const updateTemplate = useNutritionStore((store) => store.updateTemplate);
  const [text, setText] = useState(template.name);
  const { isBusy, run } = useWork({ alert: 'Error' });
  const save = async () => {
    const name = text.trim();
    if (
      name &&
      (await run(
        () => updateTemplate(template.id, { name }),
        () => 'Could not rename the template.',
      ))
    )
      onClose();
  };
  return (
    <Sheet
      title="Rename template"
      onClose={onClose}
      footer={<Button label="Save" size="large" stretch busy={isBusy} onPress={() => void save()} />}
    >
      <Field
        label="Name"
        autoFocus
        maxLength={LONGEST}
        value={text}
        onChangeText={setText}
        onSubmitEditing={() => void save()}
      />
    </Sheet>
  );
}
