/*
 * Edits the name and icon of one diary section, and offers what else can be done with an existing
 * one: reorder, save as a template, delete. The form holds the entries until they are saved.
 * Saving, making a template and deleting all go through `finish`, which shares one busy state and
 * closes the sheet only after the work succeeded.
 */
import { StyleSheet, View } from 'react-native';

import { countOf } from '@/core/format';
import { appAlert } from '@/shell/dialog/appAlert';
import { DraftNote, useForm } from '@/shell/form';
import { space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { ActionRow } from '@/shell/widgets/rows/ActionRow';
import { Button } from '@/shell/widgets/Button';
import { Field } from '@/shell/widgets/Field';
import type { IconName } from '@/shell/widgets/Icon';
import { Sheet } from '@/shell/widgets/layers/Sheet';

import type { Meal, MealSlot } from '../../records';
import { useNutritionStore } from '../../store';
import { IconGrid } from '../../widgets/IconGrid';
import { templateOf } from './templateOf';

/**
 * The icons on offer. A section whose icon isn't among them keeps it until another is chosen,
 * since the form starts from the section's own.
 */
const SLOT_ICONS: readonly IconName[] = [
  'coffee',
  'food',
  'silverware-fork-knife',
  'food-apple',
  'weather-night',
  'arm-flex',
  'run',
  'baguette',
  'egg-fried',
  'fish',
  'food-steak',
  'cupcake',
  'bowl-mix',
  'blender',
  'glass-cocktail',
  'tea',
];

export interface SlotEditorProps {
  /** None for a new section. */
  slot?: MealSlot;
  /** What the shown day has in it. */
  meals: readonly Meal[];
  /** Missing where there is nothing to arrange. */
  onReorder?(): void;
  /**
   * Called when the sheet is dismissed, and after work that went through.
   */
  onClose(): void;
}

/** Adds a section to the diary, or changes one. */
export function SlotEditor({ slot, meals, onReorder, onClose }: SlotEditorProps) {
  // A new section starts without a name and with the cutlery icon, which can be saved as it is.
  const opening = { name: slot?.name ?? '', icon: slot?.icon ?? 'silverware-fork-knife' };
  // The id tells the forms of different sections apart; a new section has none.
  const kept = useForm('diarySection', opening, slot?.id);
  const { form, change } = kept;
  const { isBusy, run } = useWork({ alert: 'Error' });
  // Read once for its actions, without subscribing, so changes in the store don't redraw the
  // editor.
  const store = useNutritionStore.getState();
  // Takes the same arguments as `run`. If that doesn't report success, the sheet stays open with
  // everything that was typed.
  const finish = async (...work: Parameters<typeof run>) => {
    if (await run(...work)) onClose();
  };

  const save = () => {
    const fields = { name: form.name.trim(), icon: form.icon };
    // The name is trimmed first, so "  Brunch " is saved as "Brunch" and a name of nothing but
    // spaces ends here. Nothing has been sent by then, and the sheet stays open.
    if (!fields.name) return appAlert('Missing name', 'Give the section a name.');
    void finish(
      async () => {
        // Has to succeed before the form is finished. If it throws, the next line isn't reached
        // and the entries are kept for another try.
        await (slot ? store.updateSlot(slot.id, fields) : store.createSlot(fields));
        kept.finish();
      },
      () => 'Could not save the section.',
    );
  };
  // The message comes only after the store has taken the template; a failure skips it and goes to
  // the error text given to `finish`. A section called "Lunch" makes "Lunch template".
  const saveTemplate = async (template: ReturnType<typeof templateOf>) => {
    await store.createTemplate(template);
    appAlert(
      'Template saved',
      `"${template.name}" (${countOf(template.items.length, 'item')}) is in your vault — log the whole meal in one tap.`,
    );
  };
  // Asks with the saved name, not with what may have been typed into the field since. Meals that
  // were logged there still name the section's key, so diarySections goes on showing them, in a
  // section without a slot.
  const askToDelete = ({ id, name: savedName }: MealSlot) =>
    appAlert('Delete section', `Remove "${savedName}"? Meals already logged there stay in your diary.`, [
      { text: 'Cancel', style: 'cancel' },
      {
        text: 'Delete',
        style: 'destructive',
        // Nothing is deleted before this button is pressed; "Cancel" leaves the editor open.
        onPress: () => void finish(() => store.deleteSlot(id), 'Could not delete the section.'),
      },
    ]);

  return (
    <Sheet title={slot ? 'Edit section' : 'New section'} beside={<DraftNote of={kept} />} onClose={onClose}>
      <View style={styles.form}>
        <IconGrid icons={SLOT_ICONS} chosen={form.icon} onChoose={(icon) => change({ icon })} />
        <View style={styles.name}>
          <View style={styles.field}>
            <Field
              label="Name"
              placeholder="e.g. Pre-workout"
              value={form.name}
              onChangeText={(name) => change({ name })}
              maxLength={30}
              autoFocus
              onSubmitEditing={save}
            />
          </View>
          <Button label="Save" size="large" disabled={isBusy} onPress={save} />
        </View>
        {slot && (
          <View>
            {onReorder && <ActionRow icon="swap-vertical" label="Reorder sections" onPress={onReorder} />}
            {meals.length > 0 && (
              <ActionRow
                icon="bookmark-outline"
                label={`Save this day's ${slot.name.toLowerCase()} as a template`}
                onPress={() =>
                  void finish(
                    () => saveTemplate(templateOf(slot, meals)),
                    () => 'Could not save the template.',
                  )
                }
              />
            )}
            <ActionRow
              icon="trash-can-outline"
              label="Delete this section"
              isDangerous
              onPress={() => askToDelete(slot)}
            />
          </View>
        )}
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  form: { gap: space.l },
  name: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  field: { flex: 1 },
});
