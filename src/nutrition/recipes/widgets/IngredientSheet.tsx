/*
 * Leads from a search to a weighed ingredient in two steps. Whether a food is picked decides which
 * step is shown, and both the pick and the search belong to the parent: `onPick` with a food leads
 * on to the grams, `onPick(null)` leads back to the results. Typing grams takes the same way, as a
 * new pick of the same food with other text. At the end `onAdd` hands over the ingredient, and it
 * is up to the parent to clear the pick and close the sheet.
 */
import { StyleSheet, View } from 'react-native';

import { appAlert } from '@/shell/dialog/appAlert';
import { FieldProblem, readNumber } from '@/shell/form';
import { GrowingList } from '@/shell/lists/GrowingList';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { Sheet } from '@/shell/widgets/layers/Sheet';

import { GRAMS } from '../../amountKinds';
import type { Food, RecipeIngredient } from '../../foodRecords';
import { nameWithBrand, usualGrams } from '../../search/amounts';
import type { Choice } from '../../search/choices';
import type { FoodSearch } from '../../search/useFoodSearch';
import { ChoiceRow, keyOf } from '../../search/widgets/ChoiceRow';
import { FoodsSkeleton } from '../../search/widgets/FoodsSkeleton';
import { SearchFailure } from '../../search/widgets/SearchFailure';
import { NumberInput } from '../../widgets/NumberInput';
import { SearchField } from '@/shell/widgets/fields/SearchField';

/** A food that was found, and how much of it is in the dish. */
export interface PickedFood {
  food: Food;
  /** As it was typed. */
  grams: string;
}

interface IngredientSheetProps {
  search: FoodSearch;
  /**
   * Null means that a food is still being looked for.
   */
  picked: PickedFood | null;
  onPick(picked: PickedFood | null): void;
  /**
   * Gets grams above or below zero, never 0 or an amount that couldn't be read.
   */
  onAdd(ingredient: RecipeIngredient): void;
  onClose(): void;
}

/** Finds a food, then asks how much of it is in the dish. */
export const IngredientSheet = ({ search, picked, onPick, onAdd, onClose }: IngredientSheetProps) =>
  picked ? (
    <GramsStep picked={picked} onPick={onPick} onAdd={onAdd} onClose={onClose} />
  ) : (
    <SearchStep search={search} onPick={onPick} onClose={onClose} />
  );

/**
 * Rows have to be given a handler for their menu; in this sheet it does nothing. One function
 * outside the component stays the same from render to render.
 */
const noMenu = () => {};

function SearchStep({ search, onPick, onClose }: Pick<IngredientSheetProps, 'search' | 'onPick' | 'onClose'>) {
  const { isSearch, isSearching, hasFailed, query } = search;
  // Only foods are offered, and none unless there is a search. `as const` keeps `kind` the literal
  // 'food', by which a `Choice` is told apart.
  const choices = isSearch ? search.foods.map((record) => ({ kind: 'food', record }) as const) : [];
  const pick = ({ kind, record }: Choice) => {
    // The check tells TypeScript that `record` is a food. Its usual amount fills the field of the
    // next step, where it can be changed.
    if (kind === 'food') onPick({ food: record, grams: usualGrams(record) });
  };
  // The order matters: a running search shows the skeleton first. "No foods found" would be untrue
  // before a search or after a failed one, so both show nothing here, and a failure has its own
  // message above the list.
  const empty = () => {
    if (isSearching) return <FoodsSkeleton />;
    if (!isSearch || hasFailed) return null;
    return <EmptyState icon="food-off-outline" title={`No foods found for “${query}”.`} />;
  };
  return (
    <Sheet name="Add ingredient" hasList onClose={onClose}>
      <View style={styles.search}>
        <SearchField autoFocus label="Search an ingredient…" {...search} />
      </View>
      {hasFailed && <SearchFailure onRetry={search.retry} />}
      <GrowingList
        data={choices}
        keyExtractor={keyOf}
        renderItem={({ item }) => <ChoiceRow choice={item} onChoose={pick} onMenu={noMenu} disabled={false} />}
        ListEmptyComponent={empty()}
      />
    </Sheet>
  );
}

/**
 * The type rules out a null `picked`, which the sheet has checked before it renders this step.
 */
function GramsStep({ picked, onPick, onAdd, onClose }: Omit<IngredientSheetProps, 'search'> & { picked: PickedFood }) {
  const { food, grams: text } = picked;
  // Read anew from the parent's text at each render, so the message below the field and the button
  // go by the same result.
  const { value: grams, problem } = readNumber(text, GRAMS);
  const handleAddIngredient = () => {
    // The nutrients stay per 100 g and aren't multiplied by the grams, so the amount can still be
    // adjusted in the recipe. Without usable grams, the alert speaks only if there is no problem
    // to read below the field; otherwise the tap adds nothing and that message stands.
    if (grams) onAdd({ name: nameWithBrand(food), grams, per100g: food.per100g });
    else if (!problem) appAlert('Invalid amount', 'Enter the grams used in the recipe.');
  };
  return (
    <Sheet
      name={food.name}
      onClose={onClose}
      footer={
        <View style={styles.buttons}>
          <Button label="Back" kind="quiet" size="large" onPress={() => onPick(null)} />
          <View style={styles.add}>
            <Button label="Add to recipe" size="large" stretch onPress={handleAddIngredient} />
          </View>
        </View>
      }
    >
      <AppText type="head" role="heading" numberOfLines={2}>
        {food.name}
      </AppText>
      <View style={styles.amount}>
        <View style={styles.input}>
          <NumberInput
            autoFocus
            isLarge
            label="grams in the recipe"
            number={GRAMS}
            value={text}
            onChangeText={(typed) => onPick({ food, grams: typed })}
            onSubmitEditing={handleAddIngredient}
          />
        </View>
        <AppText color="soft">grams in the recipe</AppText>
      </View>
      <FieldProblem problem={problem} />
    </Sheet>
  );
}

/**
 * `add` takes the width that "Back" leaves in the footer.
 */
const styles = StyleSheet.create({
  search: { paddingHorizontal: space.l, paddingBottom: space.s },
  buttons: { flexDirection: 'row', gap: space.s },
  add: { flex: 1 },
  amount: { flexDirection: 'row', alignItems: 'center', gap: space.m, marginTop: space.l },
  input: { width: 128 },
});
