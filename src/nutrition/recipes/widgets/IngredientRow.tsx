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
  /** Null for an emptied field. */
  onWeigh(grams: number | null): void;
  onRemove(): void;
}

export function IngredientRow({ ingredient, isEdited, onEdit, onWeigh, onRemove }: IngredientRowProps) {
  const { name, grams, per100g } = ingredient;
  if (isEdited) return <WeighedRow name={name} grams={grams} onWeigh={onWeigh} />;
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

function WeighedRow({
  name,
  grams,
  onWeigh,
}: Pick<RecipeIngredient, 'name' | 'grams'> & Pick<IngredientRowProps, 'onWeigh'>) {
  const [text, setText] = useState(String(grams));
  const { value, problem } = readNumber(text, GRAMS);
  const confirm = () => problem || onWeigh(value);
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
            onChangeText={setText}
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
