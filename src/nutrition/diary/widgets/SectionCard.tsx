/*
 * Draws one section of the diary: a head with its name, the sums of its meals and a plus button,
 * then a row for each meal and a link for quick adding. The card holds no state; each action goes
 * back to the owner with the section, slot or meal it concerns. A long press or Enter on the name
 * edits the slot, if the section has one.
 */
import { memo, type KeyboardEvent } from 'react';
import { StyleSheet, View } from 'react-native';

import { roundHalfUp } from '@/core/numbers';
import { radius, size, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon, iconNamed } from '@/shell/widgets/Icon';
import { IconButton } from '@/shell/widgets/IconButton';
import { Touchable } from '@/shell/widgets/Touchable';

import type { Macros, Meal, MealSlot } from '../../records';
import type { DiarySection } from '../sections';
import { MealRow, type OpenMeal } from './MealRow';

export interface SectionCardProps {
  section: DiarySection;
  /** For a section without meals; undefined while nobody knows whether it has some. */
  emptyText?: string;
  /**
   * The adding callbacks get the section as an argument, so one function can serve all cards and
   * stay the same between renders.
   */
  onAdd(section: DiarySection): void;
  onQuickAdd(section: DiarySection): void;
  /**
   * Called with the section's slot, and not at all for a section without one.
   */
  onEdit(slot: MealSlot): void;
  onOpenMeal: OpenMeal;
}

/**
 * Adds up first and rounds once: 10.4 and 10.4 make 20.8 and show as 21, while rounding each would
 * give 20. MealRow shows amounts as they are, so the head may differ from its rows by a fraction.
 */
const sum = (meals: readonly Meal[], field: keyof Macros) =>
  roundHalfUp(meals.reduce((total, meal) => total + meal[field], 0));

/**
 * Drawing is skipped while each prop is the same reference. A callback made anew on each render of
 * the owner would undo that for all the cards.
 */
export const SectionCard = memo(function SectionCard(props: SectionCardProps) {
  const { section, emptyText, onAdd, onQuickAdd, onEdit, onOpenMeal } = props;
  const { meals, name, slot } = section;
  // Does nothing without a slot. `disabled` isn't enough to rely on, since the key handler below
  // calls this too.
  const edit = () => slot && onEdit(slot);
  // They have no long press.
  const keys = { onKeyDown: ({ key }: KeyboardEvent) => key === 'Enter' && edit() };
  // An undefined emptyText still draws its text element, which keeps its place in the head. A
  // row's key prefers clientId to id, so that a row isn't mounted anew when the id changes and the
  // clientId stays.
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <Touchable {...keys} disabled={!slot} onLongPress={edit} style={styles.title}>
          <Icon name={iconNamed(section.icon, 'silverware-fork-knife')} size={size.iconMedium} color="soft" />
          <AppText type="head" role="heading" aria-level={2} numberOfLines={1} style={styles.name}>
            {name}
          </AppText>
        </Touchable>
        {meals.length === 0 ? (
          <AppText type="small" color="muted" align="right" style={styles.empty}>
            {emptyText}
          </AppText>
        ) : (
          <AppText type="small" align="right" style={styles.total}>
            {`${sum(meals, 'calories')} kcal`}
            <AppText type="caption" color="muted">
              {`   ${sum(meals, 'protein_g')}p\u00a0·\u00a0${sum(meals, 'carbs_g')}c\u00a0·\u00a0${sum(meals, 'fat_g')}f`}
            </AppText>
          </AppText>
        )}
        <IconButton
          icon="plus"
          label={`Add food to ${name}`}
          round
          size={32}
          color="accent"
          ground="control"
          onPress={() => onAdd(section)}
        />
      </View>
      {meals.map((meal) => (
        <MealRow key={meal.clientId ?? meal.id} meal={meal} onOpen={onOpenMeal} />
      ))}
      <Touchable role="button" onPress={() => onQuickAdd(section)} style={styles.quickAdd}>
        <AppText type="small" color="soft" style={styles.link}>
          Quick add manually
        </AppText>
      </Touchable>
    </View>
  );
});

/**
 * The name grows by 1 and the sums by 1000, so of 100 spare units the sums take about 99.9. The
 * name can shrink down to its minWidth, which leaves room for the icon and some letters.
 */
const styles = StyleSheet.create({
  card: {
    gap: space.xs,
    paddingHorizontal: space.l,
    paddingVertical: space.s,
    ...surface.card,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s, marginRight: -space.s },
  title: {
    flexGrow: 1,
    flexShrink: 1,
    minWidth: 96,
    minHeight: size.touch,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    borderRadius: radius.tag,
  },
  name: { flexShrink: 1 },
  // It takes what the section's name leaves, with large text in two lines.
  total: { flexBasis: 104, flexGrow: 1000, fontWeight: '500' },
  empty: { flexBasis: 104, flexGrow: 1000 },
  // On the left, where the "+" that floats over the diary doesn't cover it.
  quickAdd: { alignSelf: 'flex-start', minHeight: size.touch, justifyContent: 'center', borderRadius: radius.tag },
  link: { fontWeight: '500', textDecorationLine: 'underline' },
});
