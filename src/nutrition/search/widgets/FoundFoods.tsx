import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { GrowingList } from '@/shell/lists/GrowingList';
import { space } from '@/shell/theme';
import { Button } from '@/shell/widgets/Button';
import { EmptyState } from '@/shell/widgets/EmptyState';

import type { Food } from '../../foodRecords';
import { narrow, type Choice } from '../choices';
import { ChoiceRow, keyOf, type ChoiceActions } from './ChoiceRow';
import { FoodsSkeleton } from './FoodsSkeleton';
import { SearchFailure } from './SearchFailure';

interface FoundFoodsProps extends ChoiceActions {
  /** Without blanks around it. */
  query: string;
  isSearch: boolean;
  isSearching: boolean;
  hasFailed: boolean;
  /** Asks once more after a failure. */
  retry(): void;
  /** What the database has. */
  foods: readonly Food[];
  /** The vault and the last foods. */
  own: readonly Choice[];
  /** One's own foods are on their way. */
  isLoading: boolean;
  /** Begins a saved meal of that name. */
  onCreate(name: string): void;
  onNewRecipe(): void;
  onNewMeal(): void;
}

/** More of one's own foods would hide what the database has. */
const MOST_OWN = 6;

const nameOf = ({ record }: Choice) => record.name;

/** What fits the query: one's own foods, which are there at once, then the database's. */
export function FoundFoods(props: FoundFoodsProps) {
  const { query, isSearch, isSearching, hasFailed, retry, foods, own, isLoading, onCreate } = props;
  const { onNewRecipe, onNewMeal, onChoose, onMenu, disabled } = props;
  const choices = useMemo(() => {
    if (!isSearch) return [];
    const known = narrow(own, query, nameOf);
    // What is in the vault has mostly been eaten lately as well.
    const once = known.filter(
      (choice, index) => known.findIndex((other) => nameOf(other) === nameOf(choice)) === index,
    );
    return [...once.slice(0, MOST_OWN), ...foods.map((record): Choice => ({ kind: 'food', record }))];
  }, [isSearch, own, query, foods]);
  const hasNone = isSearch && !isSearching && foods.length === 0;
  const create = { label: `Create “${query}”`, onPress: () => onCreate(query) };

  const empty = () => {
    if (isSearch ? isSearching : isLoading) return <FoodsSkeleton />;
    if (hasNone) {
      const title = hasFailed ? 'Know what is in it?' : `No foods found for “${query}”.`;
      return <EmptyState icon="food-off-outline" title={title} actions={[create]} />;
    }
    return (
      <EmptyState
        icon="barcode-scan"
        title="Search or scan"
        message="Type a food name, or scan a product barcode with the button above."
        actions={[
          { label: '+ New meal', onPress: onNewMeal, primary: false },
          { label: '+ Recipe', onPress: onNewRecipe, primary: false },
        ]}
      />
    );
  };
  return (
    <>
      {hasFailed && <SearchFailure onRetry={retry} />}
      <GrowingList
        data={choices}
        extraData={disabled}
        keyExtractor={keyOf}
        getItemType={({ kind }) => kind}
        renderItem={({ item }) => <ChoiceRow choice={item} onChoose={onChoose} onMenu={onMenu} disabled={disabled} />}
        ListEmptyComponent={empty()}
        ListFooterComponent={
          hasNone && choices.length > 0 && !choices.some((choice) => nameOf(choice) === query) ? (
            <View style={styles.create}>
              <Button {...create} kind="tonal" />
            </View>
          ) : null
        }
      />
    </>
  );
}

const styles = StyleSheet.create({
  create: { alignItems: 'center', paddingTop: space.l },
});
