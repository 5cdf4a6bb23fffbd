/*
 * Shows the form for a vault meal, new or existing: icon, name, optional serving weight and the
 * nutrition of one serving. It keeps no state itself. Each input reports its change through
 * `onChange`, the caller hands back the new `form`, and the texts and problems are worked out from
 * that. Both buttons end in `onSave`, one of them asking to log the meal as well.
 */
import { StyleSheet, View } from 'react-native';

import { DraftNote, FieldProblem, readNumber, type Form, type NumberKind } from '@/shell/form';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Field } from '@/shell/widgets/Field';
import { Sheet } from '@/shell/widgets/layers/Sheet';

import { CALORIES, GRAMS, NUTRIENT_GRAMS } from '../../amountKinds';
import { IconGrid } from '../../widgets/IconGrid';
import { NumberInput } from '../../widgets/NumberInput';
import { labelProblem, servingGramsIn, VAULT_MEAL_ICONS, type VaultMealForm } from '../vault';

interface VaultMealSheetProps {
  /**
   * Used here just for the draft note beside the title; the fields read `form`.
   */
  kept: Form<VaultMealForm>;
  /**
   * Amounts are the texts as typed, read as numbers where a check needs them. An `id` of null
   * makes the title that of a new meal.
   */
  form: VaultMealForm;
  /**
   * Disables the plain save and shows the other button as busy, so both reflect the same running
   * save.
   */
  isSaving: boolean;
  /**
   * Gets one changed field at a time, which the caller has to merge into the rest.
   */
  onChange(fields: Partial<VaultMealForm>): void;
  /**
   * Called without an argument to save only, and with 'log' to save and log.
   */
  onSave(next?: 'log'): void;
  onClose(): void;
}

/**
 * One entry per input, in the order on screen: the form field, its label and the kind of number it
 * takes. `as const` keeps the field names literal, so that `form[name]` is typed as just these
 * fields, and `satisfies` rejects a name that the form doesn't have. The label is both the input's
 * own label and the caption below it.
 */
const LABEL_FIELDS = [
  ['calories', 'kcal', CALORIES],
  ['protein', 'protein', NUTRIENT_GRAMS],
  ['carbs', 'carbs', NUTRIENT_GRAMS],
  ['fat', 'fat', NUTRIENT_GRAMS],
] as const satisfies readonly (readonly [keyof VaultMealForm, string, NumberKind])[];

/** For what stands on a label, to have it at hand the next time. */
export function VaultMealSheet({ kept, form, isSaving, onChange, onSave, onClose }: VaultMealSheetProps) {
  // Decides how the nutrition is introduced: 40 gives "per 40g serving" and the sentence about
  // logging in grams, null gives plain "per serving". The message below the serving field comes
  // from `readNumber` instead, while `labelProblem` looks at the whole form and yields one message
  // for the four inputs together.
  const grams = servingGramsIn(form);
  return (
    <Sheet
      title={form.id === null ? 'New vault meal' : 'Edit vault meal'}
      beside={<DraftNote of={kept} />}
      onClose={onClose}
      footer={
        <View style={styles.buttons}>
          <View style={styles.button}>
            <Button
              label="Save to vault"
              kind="quiet"
              size="large"
              stretch
              disabled={isSaving}
              onPress={() => onSave()}
            />
          </View>
          <View style={styles.button}>
            <Button label="Save & log" size="large" stretch busy={isSaving} onPress={() => onSave('log')} />
          </View>
        </View>
      }
    >
      <View style={styles.form}>
        {form.barcode !== '' && (
          <AppText type="small" color="soft">
            Linked to barcode {form.barcode} — future scans will find this meal.
          </AppText>
        )}
        <IconGrid icons={VAULT_MEAL_ICONS} chosen={form.icon} onChoose={(icon) => onChange({ icon })} />
        <Field
          label="Meal name (e.g. Protein bowl)"
          value={form.name}
          onChangeText={(name) => onChange({ name })}
          autoComplete="off"
        />
        <View>
          <View style={styles.serving}>
            <AppText style={styles.question}>Serving size (optional)</AppText>
            <View style={styles.grams}>
              <NumberInput
                label="Serving size in grams"
                number={GRAMS}
                value={form.servingSize}
                onChangeText={(servingSize) => onChange({ servingSize })}
              />
            </View>
            <AppText color="soft">g</AppText>
          </View>
          <FieldProblem problem={readNumber(form.servingSize, GRAMS).problem} />
        </View>
        <AppText type="caption" color="muted">
          Nutrition per {grams === null ? 'serving' : `${grams}g serving`} — straight off the label.
          {grams !== null && ' With a serving weight you can log any amount in grams.'}
        </AppText>
        <View>
          <View style={styles.fields}>
            {LABEL_FIELDS.map(([name, label, number]) => (
              <View key={name} style={styles.field}>
                <NumberInput
                  label={label}
                  placeholder="0"
                  number={number}
                  value={form[name]}
                  onChangeText={(text) => onChange({ [name]: text })}
                />
                <AppText type="caption" color="muted" align="center">
                  {label}
                </AppText>
              </View>
            ))}
          </View>
          <FieldProblem problem={labelProblem(form)} />
        </View>
      </View>
    </Sheet>
  );
}

/**
 * The serving input has a fixed width and the question takes the rest; the two buttons and the
 * four label fields share their rows evenly.
 */
const styles = StyleSheet.create({
  form: { gap: space.l },
  buttons: { flexDirection: 'row', gap: space.s },
  button: { flex: 1 },
  serving: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  question: { flex: 1 },
  grams: { width: 84 },
  fields: { flexDirection: 'row', gap: space.s },
  field: { flex: 1, gap: space.xs },
});
