/*
 * Lays out sport options as a wrapping grid of cards, several of which can be chosen at once. It
 * holds no state: the caller passes the chosen values in and changes them when a press comes back
 * through `onToggle`. Each card gets its look from `choice` and `choiceInk`, so a press shows only
 * after the caller has rendered again with a new `selected`.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '../theme';
import { AppText } from '../widgets/AppText';
import { Icon } from '../widgets/Icon';
import { Touchable } from '../widgets/Touchable';
import { choice, choiceInk } from './choice';
import type { CardOption } from './options';
import { ACCENT } from './palette';

export interface SportGridProps {
  /**
   * Each `value` must be unique, as it is the React key, what `selected` is asked for and what a
   * press reports.
   */
  options: readonly CardOption[];
  /**
   * A value in here that no option has is passed over: no card shows it.
   */
  selected: ReadonlySet<string>;
  onToggle(value: string): void;
}

export function SportGrid({ options, selected, onToggle }: SportGridProps) {
  return (
    <View style={styles.grid}>
      {options.map((option) => (
        <SportCard
          key={option.value}
          option={option}
          isSelected={selected.has(option.value)}
          onPress={() => onToggle(option.value)}
        />
      ))}
    </View>
  );
}

/**
 * The label for screen readers joins title and description, so "Running" is read as "Running,
 * Distance, pace & races". `choice.selected` comes last in the styles, so that its border and fill
 * win over those of `choice.card`.
 */
function SportCard({ option, isSelected, onPress }: { option: CardOption; isSelected: boolean; onPress(): void }) {
  const ink = choiceInk(isSelected);
  return (
    <Touchable
      role="checkbox"
      aria-checked={isSelected}
      aria-label={`${option.label}, ${option.desc}`}
      onPress={onPress}
      style={[choice.card, styles.card, isSelected && choice.selected]}
    >
      <View style={[styles.disc, isSelected && styles.selectedDisc]}>
        <Icon name={option.icon} size={20} color={isSelected ? 'onAccent' : 'soft'} />
      </View>
      <AppText type="bodyStrong" color={ink.label} style={styles.label}>
        {option.label}
      </AppText>
      <AppText type="caption" color={ink.desc}>
        {option.desc}
      </AppText>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  // Two of them and the gap fill a row; one that is left over fills it alone.
  card: { flexGrow: 1, flexBasis: '45%', padding: space.m },
  disc: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    marginBottom: space.s,
    borderRadius: radius.pill,
    backgroundColor: color.control,
  },
  selectedDisc: { backgroundColor: ACCENT },
  label: { fontWeight: '700' },
});
