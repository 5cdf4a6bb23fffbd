/*
 * Draws one day of the diary: its header, summary, coach line and meal sections, with at most one
 * sheet on top. useShownDay says which day it is, while the store holds the meals of one date, so
 * everything of the store that belongs to a day is used only if the two agree. Arrows, flings and
 * the calendar all go through goTo; the new day then changes the load callback, which brings its
 * data. Other taps open a sheet, push a route or write the glasses of water to the store.
 */
import { useCallback, useMemo, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { useIsOnline } from '@/core/connectivity';
import { addDaysIso } from '@/core/localDate';
import { useAuthStore } from '@/core/session/store';
import { useSettingsStore } from '@/core/settings/store';
import { SIGN_IN_PATH } from '@/shell/navigation';
import { FlingArea } from '@/shell/gestures/FlingArea';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, radius, shadow, size, space } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { IconButton } from '@/shell/widgets/IconButton';

import type { Meal } from '../../records';
import { useNutritionStore } from '../../store';
import { useFirstLoad } from '../../useFirstLoad';
import { whileTracking } from '../../widgets/whileTracking';
import { dayLabel } from '../days';
import { loadDay, loadFrame } from '../load';
import type { BreakdownTarget } from '../nutrients';
import { diarySections, type DiarySection } from '../sections';
import { useShownDay } from '../useShownDay';
import { CoachStrip } from '../widgets/CoachStrip';
import { CopyDay } from '../widgets/CopyDay';
import { DayHeader } from '../widgets/DayHeader';
import { DaySkeleton, SectionsSkeleton } from '../widgets/DaySkeleton';
import { DiarySheets, type OpenSheet } from '../widgets/DiarySheets';
import { RefusedMeals } from '../widgets/RefusedMeals';
import { SectionCard } from '../widgets/SectionCard';
import { SummaryCard } from '../widgets/SummaryCard';

/** What somebody eats and drinks, day by day. */
export const NutritionScreen = whileTracking(function NutritionScreenInner() {
  const router = useRouter();
  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);
  // Diary is a component of its own, so that its hooks, and the loads they start, don't run while
  // nobody is signed in.
  if (isLoggedIn) return <Diary />;
  return (
    <View style={[styles.screen, styles.message]}>
      <EmptyState
        icon="food-apple-outline"
        title="Sign in to track nutrition"
        actions={[{ label: 'Log in', onPress: () => router.push(SIGN_IN_PATH) }]}
      />
    </View>
  );
});

/** Below the last card, so that it gets past the "+". */
const AIR = 100;

/**
 * One list for all renders. A new empty array each time would make the sections below be worked
 * out again on every render.
 */
const noMeals: readonly Meal[] = [];

function Diary() {
  const router = useRouter();
  const { day, today, goTo } = useShownDay();
  // Taken without a selector, so any change in the store draws the diary again. What isn't named
  // here, such as mealsDate and isLoading, lands in `shown`.
  const { goal, coaching, known, slots, setWater, ...shown } = useNutritionStore();
  // If the day is 2027-03-05 and the store still holds 2027-03-04, the diary has no meals and no
  // summary, and counts as loading. Without this check the old meals would stand under the new
  // date.
  const isShown = shown.mealsDate === day;
  const meals = isShown ? shown.meals : noMeals;
  const summary = isShown ? shown.summary : null;
  // Keeps "no meals" apart from "not known". Only a day whose meals are known may be called empty
  // or offer to copy another day; an unknown one gets the note that it isn't loaded yet.
  const areMealsKnown = isShown && shown.areMealsKnown;
  // The skeleton needs this and a missing summary, so loading the same day again leaves its card
  // in place.
  const isLoading = !isShown || shown.isLoading;

  // The sections wait until the slots are known or this first load is over, whichever comes first.
  // After that they are drawn even without known slots, from whatever the meals name.
  const { isOver: isFrameLoaded } = useFirstLoad(loadFrame);
  // The callback must change with the day and with nothing else: the change is what asks for the
  // new day's data, and a new function on each render would ask again and again.
  useLoadWhenShown(useCallback(() => loadDay(day), [day]));

  const sections = useMemo(() => diarySections(slots, meals), [slots, meals]);
  // A single state for all sheets, so opening one replaces the one before it. Null means that none
  // is open.
  const [sheet, setSheet] = useState<OpenSheet | null>(null);
  const openMeal = useCallback((meal: Meal, mode?: 'time') => setSheet({ kind: 'meal', meal, mode }), []);
  // The key of the section becomes the meal type, and diarySections sorts meals into sections by
  // that same value.
  const openQuickAdd = useCallback(({ key }: DiarySection) => setSheet({ kind: 'quickAdd', mealType: key }), []);
  // "Add a section" calls this without a slot, which stands for a new one.
  const editSlot = useCallback((slot?: DiarySection['slot']) => setSheet({ kind: 'slot', slot }), []);
  const showBreakdown = useCallback((target: BreakdownTarget) => setSheet({ kind: 'breakdown', target }), []);
  // A section passes itself, so the search knows its meal type. The round "+" passes nothing, and
  // then mealType is left out of the params altogether. The date goes along either way, so that
  // food is logged for the shown day and not for today.
  const addFood = useCallback(
    (section?: DiarySection) =>
      router.push({
        pathname: '/nutrition/food-search',
        params: { date: day, ...(section && { mealType: section.key }) },
      }),
    [router, day],
  );
  const setGoal = useCallback(() => router.push('/(tabs)/nutrition/goals'), [router]);
  const drink = useCallback((glasses: number) => void setWater(day, glasses), [setWater, day]);

  // Decides only whether "Try again" is offered; the note that the day isn't loaded appears
  // offline too.
  const isOnline = useIsOnline();
  // Turns off flinging alone. The arrows in the header work regardless.
  const canFling = useSettingsStore((store) => store.swipeTabsEnabled);
  // Serves arrows and flings alike: from 2027-03-05, -1 leads to 2027-03-04 and 1 to 2027-03-06.
  const step = (days: 1 | -1) => goTo(addDaysIso(day, days));
  const bottom = useBottomSpace(AIR);
  const addBottom = useBottomSpace(space.l);
  const label = dayLabel(day, today);
  const isFast = summary?.day_target?.mode === 'fast';
  // Undefined while the meals are unknown, so that no section claims an empty day. Once they are
  // known, a day in "fast" mode gets the fasting text and any other day the plain one.
  const emptyText = !areMealsKnown ? undefined : isFast ? 'Fasting 🌙' : 'Nothing logged yet';

  return (
    <View style={styles.screen}>
      <DayHeader
        day={day}
        today={today}
        target={summary?.day_target ?? null}
        onStep={step}
        onPick={() => setSheet({ kind: 'calendar' })}
      />
      <FlingArea enabled={canFling} onFling={step} style={styles.content}>
        <ScrollView contentContainerStyle={[styles.cards, { paddingBottom: bottom }]}>
          {isLoading && !summary ? (
            <DaySkeleton />
          ) : (
            <SummaryCard
              dayLabel={label}
              summary={summary}
              goal={goal}
              isGoalKnown={!!known.goal}
              meals={meals}
              onBreakdown={showBreakdown}
              onSetGoal={setGoal}
              onWater={drink}
            />
          )}
          <CoachStrip
            coaching={known.coaching ? coaching : null}
            // Whoever has no coach yet would find nothing on its page but another way to the form.
            onPress={() =>
              router.push(coaching?.coaching_enabled === false ? '/nutrition/coach-setup' : '/nutrition/coach')
            }
          />
          <RefusedMeals />
          {!isLoading && !areMealsKnown && (
            <View style={styles.unknown}>
              <AppText type="small" color="soft" style={styles.unknownText}>
                What you logged before isn't loaded yet.
              </AppText>
              {isOnline && <Button label="Try again" kind="text" size="small" onPress={() => void loadDay(day)} />}
            </View>
          )}
          {areMealsKnown && meals.length === 0 && <CopyDay key={day} day={day} />}
          {known.slots || isFrameLoaded ? (
            <>
              {sections.map((section) => (
                <SectionCard
                  key={section.key}
                  section={section}
                  emptyText={emptyText}
                  onAdd={addFood}
                  onQuickAdd={openQuickAdd}
                  onEdit={editSlot}
                  onOpenMeal={openMeal}
                />
              ))}
              <Button label="Add a section" icon="plus" kind="text" stretch onPress={() => editSlot()} />
              <AppText type="caption" color="muted" align="center">
                Long-press a section title to rename or remove it.
              </AppText>
            </>
          ) : (
            <SectionsSkeleton />
          )}
        </ScrollView>
      </FlingArea>
      <View style={[styles.add, { bottom: addBottom }]}>
        <IconButton
          icon="plus"
          label="Add food"
          round
          size={56}
          color="accent"
          ground="accentGround"
          onPress={() => addFood()}
        />
      </View>
      {sheet && (
        <DiarySheets
          open={sheet}
          day={day}
          dayLabel={label}
          meals={meals}
          sections={sections}
          onOpen={setSheet}
          onPickDay={goTo}
          onClose={() => setSheet(null)}
        />
      )}
    </View>
  );
}

/**
 * The add button lies over the list and takes up no room in it. Its distance from the bottom is
 * set at render, because it depends on useBottomSpace.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  message: { justifyContent: 'center' },
  content: { flex: 1 },
  cards: { gap: space.s, paddingTop: space.s, paddingHorizontal: space.l },
  unknown: { flexDirection: 'row', alignItems: 'center', minHeight: size.touch, paddingLeft: space.xs },
  unknownText: { flex: 1 },
  add: {
    position: 'absolute',
    right: space.l,
    borderWidth: 1,
    borderColor: color.accentLine,
    borderRadius: radius.pill,
    boxShadow: shadow.floating,
  },
});
