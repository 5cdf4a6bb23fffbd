/*
 * Shows one ingredient either as a line that can be tapped or removed, or as a field for its
 * grams. The parent picks the shape through `isEdited` and owns the grams; the row only reports
 * what happens. While somebody types, each change goes up as a number, but the text stays in the
 * row, so an unfinished entry isn't replaced by the number it led to.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { roundHalfUp } from '@/core/numbers';
import { FieldProblem, readNumber } from '@/shell/form';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { IconButton } from '@/shell/widgets/IconButton';
import { Touchable } from '@/shell/widgets/Touchable';

import { GRAMS } from '../../amountKinds';
import type { RecipeIngredient } from '../../foodRecords';
import { NumberInput } from '../../widgets/NumberInput';

interface IngredientRowProps {
  ingredient: RecipeIngredient;
  isEdited: boolean;
  onEdit(): void;
  /** At each change, so that nothing is lost when somebody goes on without confirming it. */
  onWeigh(grams: number): void;
  onWeighed(): void;
  onRemove(): void;
}

/**
 * `weighing` holds `onWeigh` and `onWeighed`, which only the open row needs.
 */
export function IngredientRow({ ingredient, isEdited, onEdit, onRemove, ...weighing }: IngredientRowProps) {
  const { name, grams, per100g } = ingredient;
  if (isEdited) return <WeighedRow name={name} grams={grams} {...weighing} />;
  // The energy is that of the weighed amount: 150 g at 200 kcal per 100 g show 300 kcal.
  return (
    <View style={styles.row}>
      <Touchable role="button" onPress={onEdit} style={styles.texts}>
        <AppText type="bodyStrong" numberOfLines={1}>
          {name}
        </AppText>
        <AppText type="caption" color="muted">
          {grams}g · {roundHalfUp((per100g.calories * grams) / 100)} kcal · tap to adjust
        </AppText>
      </Touchable>
      <IconButton icon="close-circle-outline" label={`Remove ${name}`} color="muted" size={22} onPress={onRemove} />
    </View>
  );
}

type WeighedRowProps = Pick<RecipeIngredient, 'name' | 'grams'> & Pick<IngredientRowProps, 'onWeigh' | 'onWeighed'>;

function WeighedRow({ name, grams, onWeigh, onWeighed }: WeighedRowProps) {
  // The grams at the time the field opened. State without a setter holds on to them, while the
  // `grams` prop moves with each report to the parent.
  const [before] = useState(grams);
  // Takes the grams only as a start; later values of the prop don't change the text.
  const [text, setText] = useState(String(grams));
  const { problem } = readNumber(text, GRAMS);
  const type = (typed: string) => {
    setText(typed);
    // Text that gives no number puts the earlier amount back. Opened at 80, typing "250" reports
    // 250, and emptying the field reports 80 again, so the recipe isn't left with half an entry.
    onWeigh(readNumber(typed, GRAMS).value ?? before);
  };
  // A problem keeps the field open, with its message below. Nothing is handed over here, as the
  // grams have gone up with the typing.
  const confirm = () => problem || onWeighed();
  return (
    <View>
      <View style={styles.row}>
        <AppText type="bodyStrong" numberOfLines={1} style={styles.name}>
          {name}
        </AppText>
        <View style={styles.input}>
          <NumberInput
            autoFocus
            label={`Grams of ${name}`}
            number={GRAMS}
            value={text}
            onChangeText={type}
            onSubmitEditing={confirm}
          />
        </View>
        <AppText color="soft">g</AppText>
        <IconButton icon="check" label="Done" color="accent" onPress={confirm} />
      </View>
      <FieldProblem problem={problem} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s, minHeight: 56 },
  texts: { flex: 1, justifyContent: 'center', gap: 2, minHeight: 56 },
  name: { flex: 1 },
  input: { width: 84 },
});
