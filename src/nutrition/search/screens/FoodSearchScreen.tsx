/*
 * Joins the hooks of food search into one screen. A chosen food, whether listed or scanned, mostly
 * becomes a question about grams or portions; the sheet that answers it puts an item into the
 * basket, and the basket is logged to one day and one slot. Only templates skip the question. The
 * lists, the scanner and the vault form don't know of each other: they meet in the callbacks given
 * to them here.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View, type TextInput } from 'react-native';
import { useLocalSearchParams, useNavigation, useRouter } from 'expo-router';

import { localToday } from '@/core/localDate';
import { hapticSelection } from '@/shell/haptics';
import { color, space } from '@/shell/theme';
import { openSection } from '@/shell/navigation';
import { tellInPassing } from '@/shell/PassingNotice';
import { useHandler } from '@/shell/useHandler';
import { HeaderFade } from '@/shell/widgets/look/HeaderFade';
import { IconButton } from '@/shell/widgets/IconButton';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { goBack } from '../../goBack';
import type { MealTemplate, SavedMeal } from '../../foodRecords';
import { useMovingDay } from '../../diary/useShownDay';
import { useNutritionStore } from '../../store';
import { SlotChips } from '../../widgets/SlotChips';
import { whileTracking } from '../../widgets/whileTracking';
import { templateItems, type BasketItem } from '../basket';
import { askForGrams, askForRecent, askForSaved, type Choice, type Question } from '../choices';
import { useBasket } from '../useBasket';
import { useFoodSearch } from '../useFoodSearch';
import { useOwnFoods } from '../useOwnFoods';
import { useScanning } from '../useScanning';
import { useVaultMeal } from '../useVaultMeal';
import { useVaultMenu } from '../useVaultMenu';
import { recipePerServing } from '../vault';
import { BarcodeScanner } from '../widgets/BarcodeScanner';
import { BasketBar } from '../widgets/BasketBar';
import { FoundFoods } from '../widgets/FoundFoods';
import { GramsSheet } from '../widgets/GramsSheet';
import { OwnFoods } from '../widgets/OwnFoods';
import { PortionSheet } from '../widgets/PortionSheet';
import { RenameSheet } from '../widgets/RenameSheet';
import { SearchField } from '@/shell/widgets/fields/SearchField';
import { useCoveredByKeyboard } from '@/shell/widgets/fields/useCoveredByKeyboard';
import { VaultMealSheet } from '../widgets/VaultMealSheet';

/** The screen has slid in by then. */
const FOCUS_AFTER_MS = 350;

/**
 * Narrows the type as well, so that a parameter that is missing or has another form gives way to
 * today.
 */
const isLocalDate = (text: unknown): text is string => typeof text === 'string' && /^\d{4}-\d{2}-\d{2}$/.test(text);

/** Gathers foods from the database, one's vault, the last days and the camera, and logs them in one go. */
export const FoodSearchScreen = whileTracking(function FoodSearch() {
  const router = useRouter();
  const navigation = useNavigation();
  const params = useLocalSearchParams<{ date?: string; mealType?: string }>();
  const slots = useNutritionStore((store) => store.slots);
  // An empty parameter falls back to the snack slot as a missing one does, which ?? wouldn't do.
  const [slot, setSlot] = useState(params.mealType || 'snack');
  const search = useFoodSearch();
  const { vault, recents, own, isLoaded, isInPlace } = useOwnFoods();
  const slotName = slots.find(({ key }) => key === slot)?.name ?? slot;
  // Runs once every food of the log is stored. The slot and its name are those of the render in
  // which logging began, so another chip chosen meanwhile changes neither.
  const basket = useBasket(() => {
    tellInPassing({
      text: `Logged to ${slotName}`,
      action: { label: 'Open diary', onPress: () => openSection('/(tabs)/nutrition') },
      seenAt: '/nutrition',
    });
    // Logging takes time, and somebody may have moved on to another screen by then. Going back
    // from there would close the wrong one.
    if (navigation.isFocused()) goBack();
  });

  // One state for both sheets: the key "food" opens the one for grams, "item" the one for
  // portions, and null closes either. Two questions can't be open at once.
  const [question, ask] = useState<Question | null>(null);
  const [renamed, rename] = useState<MealTemplate | null>(null);
  // Logs nothing by itself in spite of its name: it asks how much, and the answer goes into the
  // basket. The list, the scanner and the vault form all come through here.
  const handleLogSaved = (meal: SavedMeal) => ask(askForSaved(meal));
  const vaultMeal = useVaultMeal(handleLogSaved);
  const showMenu = useHandler(useVaultMenu({ openEditSaved: vaultMeal.openEditSaved, rename }));
  const scanning = useScanning({
    handleLogSaved,
    onFood: (food) => ask(askForGrams(food)),
    // A code that the database doesn't know starts a new vault meal which already has that
    // barcode.
    onUnknown: (barcode) => vaultMeal.begin({ barcode }),
  });

  const field = useRef<TextInput>(null);
  useEffect(() => {
    // The timer is cleared if the screen goes away first, and the field may not be there when it
    // fires.
    const timer = setTimeout(() => field.current?.focus(), FOCUS_AFTER_MS);
    return () => clearTimeout(timer);
  }, []);

  const choose = useHandler((choice: Choice) => {
    hapticSelection();
    // A template's items already have their amounts, so they go into the basket directly, all at
    // once.
    if (choice.kind === 'template') basket.add(...templateItems(choice.record));
    else if (choice.kind === 'recipe') ask({ item: recipePerServing(choice.record) });
    else if (choice.kind === 'saved') handleLogSaved(choice.record);
    else if (choice.kind === 'recent') ask(askForRecent(choice.record));
    else ask(askForGrams(choice.record));
  });
  const add = (item: BasketItem) => {
    basket.add(item);
    ask(null);
  };
  // A weighed food also empties the search, ready for the next name. Adding portions leaves the
  // text as it is.
  const addWeighed = (item: BasketItem) => {
    add(item);
    search.onType('');
  };
  // The hook has to run at every render, whether or not a day was given, so it gets today as a
  // filler. Its answer counts only if the parameter held a date; otherwise today is worked out
  // anew at each render.
  const { day: givenDay } = useMovingDay(isLocalDate(params.date) ? params.date : localToday());
  const date = isLocalDate(params.date) ? givenDay : localToday();
  // Both lists get the same actions, so a row does the same with or without a query. While the
  // basket is being logged they are disabled.
  const rows = {
    onChoose: choose,
    onMenu: showMenu,
    onNewRecipe: () => router.push('/nutrition/recipe-editor'),
    // The arrow keeps anything the list might pass from reaching begin, which would take it for
    // the start of a meal.
    onNewMeal: () => vaultMeal.begin(),
    disabled: basket.isLogging,
  };

  const insets = useInsets();
  // What the keyboard covers becomes padding at the bottom of the screen, so the basket bar stays
  // above it.
  const { measured, covered } = useCoveredByKeyboard();
  // Without a query the own foods show only once they are in place and there are some. Until then
  // FoundFoods stands here too, with isLoading to tell waiting from having none.
  const isIdle = !search.isSearch && isInPlace && own.length > 0;
  return (
    <View {...measured} style={[styles.screen, { paddingBottom: covered }]}>
      <View style={[styles.header, { paddingTop: insets.top + space.s }]}>
        <View style={styles.bar}>
          <IconButton icon="arrow-left" label="Back" color="text" onPress={() => goBack()} />
          <View style={styles.field}>
            <SearchField ref={field} label="Search foods…" {...search} />
          </View>
          <IconButton
            icon="barcode-scan"
            label="Scan a barcode"
            color="accent"
            onPress={() => void scanning.handleOpenScanner()}
          />
        </View>
        {slots.length > 0 && <SlotChips slots={slots} chosen={slot} onChoose={setSlot} />}
        <HeaderFade />
      </View>
      {isIdle ? (
        <OwnFoods {...rows} vault={vault} recents={recents} />
      ) : (
        <FoundFoods
          {...rows}
          {...search}
          own={own}
          isLoading={!isLoaded}
          onCreate={(name) => vaultMeal.begin({ name })}
        />
      )}
      {basket.basket.length > 0 && (
        <BasketBar {...basket} slot={slotName} onLog={() => void basket.handleLogAll(date, slot)} />
      )}

      {question && 'food' in question && (
        <GramsSheet {...question} disabled={basket.isLogging} onAdd={addWeighed} onClose={() => ask(null)} />
      )}
      {question && 'item' in question && (
        <PortionSheet {...question} disabled={basket.isLogging} onAdd={add} onClose={() => ask(null)} />
      )}
      {vaultMeal.isShown && <VaultMealSheet {...vaultMeal} />}
      {renamed && <RenameSheet template={renamed} onClose={() => rename(null)} />}
      {scanning.isOpen && <BarcodeScanner {...scanning} />}
    </View>
  );
});

/**
 * The field takes the width that the two buttons beside it leave.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  // Above the list, which scrolls under its lower edge.
  header: { zIndex: 1, gap: space.s, paddingBottom: space.xs },
  bar: { flexDirection: 'row', alignItems: 'center', gap: space.xs, paddingHorizontal: space.xs },
  field: { flex: 1 },
});
