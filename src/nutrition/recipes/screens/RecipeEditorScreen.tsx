/*
 * Lets somebody name a recipe, set its servings, put its ingredients together and save it.
 * `useRecipeForm` holds the form, and what is typed or tapped goes back to it; the screen itself
 * keeps only what is on display, such as the open row, the sheet and the food picked in it.
 * Ingredients are known by their position alone, so the open row has to be shifted along with the
 * list. The serving card is worked out from the same form at each render, before anything is
 * saved.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocalSearchParams, useNavigation } from 'expo-router';

import { DraftNote, FieldProblem, FormScroller, readNumber } from '@/shell/form';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Field } from '@/shell/widgets/Field';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { SERVINGS } from '../../amountKinds';
import { goBack } from '../../goBack';
import { useFoodSearch } from '../../search/useFoodSearch';
import { NumberInput } from '../../widgets/NumberInput';
import { whileTracking } from '../../widgets/whileTracking';
import { servingsIn } from '../servings';
import { useRecipeForm } from '../useRecipeForm';
import { IngredientRow } from '../widgets/IngredientRow';
import { IngredientSheet, type PickedFood } from '../widgets/IngredientSheet';
import { ServingCard } from '../widgets/ServingCard';

/** Makes a dish of weighed foods, to be eaten by the serving. */
export const RecipeEditorScreen = whileTracking(function RecipeEditor() {
  // Missing for a new recipe. Route parameters are text, so recipe 3 comes as "3".
  const { id } = useLocalSearchParams<{ id?: string }>();
  const navigation = useNavigation();
  // The callback runs once the recipe is saved, which can take a while. Somebody may have gone to
  // another screen by then, and going back would close that one, so the focus is checked at that
  // moment and not at the tap.
  const { kept, form, isNew, isLoading, isSaving, change, add, remove, weigh, save } = useRecipeForm(
    id,
    () => navigation.isFocused() && goBack(),
  );
  /** The position of the ingredient whose grams are being typed. */
  const [edited, edit] = useState<number | null>(null);
  // What was searched and picked is still there when the sheet opens again.
  const [isAdding, setIsAdding] = useState(false);
  // Lives here because the sheet is unmounted on closing and would take state of its own along.
  const search = useFoodSearch();
  // Null while the sheet is searching; a food in here turns it to the step that asks for the
  // grams.
  const [picked, pick] = useState<PickedFood | null>(null);
  const bottomSpace = useBottomSpace();

  return (
    <View style={styles.screen}>
      <ScreenHeader
        title={isNew ? 'New recipe' : 'Edit recipe'}
        onBack={() => goBack()}
        actions={
          <>
            <DraftNote of={kept} />
            <Button
              label={isSaving ? 'Saving…' : 'Save'}
              size="small"
              disabled={isSaving || isLoading}
              onPress={() => void save()}
            />
          </>
        }
      />
      <FormScroller contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}>
        <Field
          label="Recipe name (e.g. Sunday chili)"
          autoComplete="off"
          value={form.name}
          onChangeText={(name) => change({ name })}
        />
        <View>
          <View style={styles.makes}>
            <AppText color="soft">Makes</AppText>
            <View style={styles.servings}>
              <NumberInput
                label="Servings"
                number={SERVINGS}
                value={form.servings}
                onChangeText={(servings) => change({ servings })}
              />
            </View>
            <AppText color="soft">servings</AppText>
          </View>
          <FieldProblem problem={readNumber(form.servings, SERVINGS).problem} />
        </View>
        <View style={styles.section}>
          <AppText type="over" color="muted" role="heading" aria-level={2}>
            INGREDIENTS
          </AppText>
          {form.ingredients.length > 0 && (
            <View style={styles.card}>
              {form.ingredients.map((ingredient, position) => (
                <IngredientRow
                  key={position}
                  ingredient={ingredient}
                  isEdited={position === edited}
                  onEdit={() => edit(position)}
                  onWeigh={(grams) => weigh(position, grams)}
                  onWeighed={() => edit(null)}
                  onRemove={() => {
                    // With row 2 open, removing row 0 makes the open one row 1, while removing row
                    // 4 changes nothing for it. The open row itself shows no remove button, so the
                    // two positions don't meet here.
                    remove(position);
                    // The rows below move up.
                    if (edited !== null && edited > position) edit(edited - 1);
                  }}
                />
              ))}
            </View>
          )}
          <Button label="Add ingredient" icon="plus" kind="tonal" stretch onPress={() => setIsAdding(true)} />
        </View>
        {form.ingredients.length > 0 && (
          <ServingCard ingredients={form.ingredients} servings={servingsIn(form.servings)} />
        )}
      </FormScroller>
      {isAdding && (
        <IngredientSheet
          search={search}
          picked={picked}
          onPick={pick}
          onClose={() => setIsAdding(false)}
          onAdd={(ingredient) => {
            // Only a food that was added clears the pick and the search text, so that the next one
            // starts from an empty field. Closing the sheet goes through `onClose`, which leaves
            // both alone.
            add(ingredient);
            pick(null);
            search.onType('');
            setIsAdding(false);
          }}
        />
      )}
    </View>
  );
});

/**
 * The number field has a fixed width so that the words "Makes" and "servings" stay close around
 * it. The card has no padding on its right, where each closed row ends with its remove button.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { gap: space.l, paddingTop: space.l, paddingHorizontal: space.l },
  makes: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  servings: { width: 84 },
  section: { gap: space.m },
  card: { paddingVertical: space.xs, paddingLeft: space.l, ...surface.card },
});
