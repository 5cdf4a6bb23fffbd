import { useState } from 'react';

import { appAlert } from '@/shell/dialog/appAlert';
import { Button } from '@/shell/widgets/Button';
import { Field } from '@/shell/widgets/Field';
import { Sheet } from '@/shell/widgets/Sheet';

import type { MealTemplate } from '../../records';
import { useNutritionStore } from '../../store';

const LONGEST = 60;

export function RenameSheet({ template, onClose }: { template: MealTemplate; onClose(): void }) {
  const updateTemplate = useNutritionStore((store) => store.updateTemplate);
  const [text, setText] = useState(template.name);
  const [isSaving, setIsSaving] = useState(false);
  const save = async () => {
    const name = text.trim();
    if (!name || isSaving) return;
    setIsSaving(true);
    try {
      await updateTemplate(template.id, { name });
      onClose();
    } catch {
      appAlert('Error', 'Could not rename the template.');
      setIsSaving(false);
    }
  };
  return (
    <Sheet
      title="Rename template"
      onClose={onClose}
      footer={<Button label="Save" size="large" stretch busy={isSaving} onPress={() => void save()} />}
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
