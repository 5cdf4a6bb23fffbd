/*
 * Shows the nutrients of one serving, and below them the energy and weight of the whole dish. Both
 * are worked out from the same ingredients at each render, so the card follows every change of
 * grams or servings.
 */
import { StyleSheet, View } from 'react-native';

import { roundHalfUp } from '@/core/numbers';
import { space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import type { RecipeIngredient } from '../../foodRecords';
import { MacroCells } from '../../search/widgets/MacroCells';
import { perServing, totalsOf } from '../servings';

/** What one serving comes to. */
export function ServingCard({ ingredients, servings }: { ingredients: readonly RecipeIngredient[]; servings: number }) {
  // Not rounded until they are written out below: 1234.4 kcal in sum show as 1234.
  const { calories, grams } = totalsOf(ingredients);
  return (
    <View style={styles.card}>
      <AppText type="over" color="muted" role="heading" aria-level={2}>
        PER SERVING ({servings} total)
      </AppText>
      <MacroCells {...perServing(ingredients, servings)} />
      <AppText type="small" color="soft">
        Whole recipe: {roundHalfUp(calories)} kcal · {roundHalfUp(grams)}g
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: space.m, padding: space.l, ...surface.raised },
});
