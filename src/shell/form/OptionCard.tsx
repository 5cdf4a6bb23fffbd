/*
 * Draws one choice as a card with a radio mark, and a group that stacks such cards. Neither holds
 * the choice: the parent passes `selected` to each card and has to see to it that no more than one
 * has it. The card is a single radio button to a screen reader, and the group is what ties the
 * buttons together.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { color, radius, space } from '../theme';
import { AppText } from '../widgets/AppText';
import { Eased } from '../widgets/look/Eased';
import { Icon, type IconName } from '../widgets/Icon';
import { Touchable } from '../widgets/Touchable';
import { choice, choiceInk } from './choice';
import { ACCENT } from './palette';

export interface OptionCardProps {
  label: string;
  /**
   * An empty text counts as none: it gets no second line, and the spoken name is the label alone.
   * With both, "Strength" and "Heavy sets" are read as "Strength, Heavy sets".
   */
  desc?: string;
  icon?: IconName;
  selected: boolean;
  onPress(): void;
}

export function OptionCard({ label, desc, icon, selected, onPress }: OptionCardProps) {
  const ink = choiceInk(selected);
  return (
    <Touchable
      role="radio"
      aria-checked={selected}
      aria-label={desc ? `${label}, ${desc}` : label}
      onPress={onPress}
      style={[choice.card, styles.card, selected && choice.selected]}
    >
      {icon && <Icon name={icon} color={selected ? 'accent' : 'soft'} />}
      <View style={styles.texts}>
        <AppText type="bodyStrong" color={ink.label} style={styles.label}>
          {label}
        </AppText>
        {!!desc && (
          <AppText type="small" color={ink.desc}>
            {desc}
          </AppText>
        )}
      </View>
      <View style={[styles.radio, selected && styles.selectedRadio]}>
        <Eased at={selected ? 1 : 0} opacity={[0, 1]} scale={[0.4, 1]} style={styles.dot} />
      </View>
    </Touchable>
  );
}

export function OptionGroup({ style, children }: { style?: StyleProp<ViewStyle>; children?: ReactNode }) {
  return (
    <View role="radiogroup" style={[styles.group, style]}>
      {children}
    </View>
  );
}

/**
 * The ring is 22 across with a border of 2, which leaves 18 inside; the dot of 10 sits in it with
 * 4 on each side. The dot stays mounted while hidden, so that it can ease in and out.
 */
const styles = StyleSheet.create({
  group: { gap: space.s },
  card: { flexDirection: 'row', alignItems: 'center', gap: space.m, paddingVertical: space.m, paddingHorizontal: 14 },
  texts: { flex: 1 },
  label: { fontWeight: '700' },
  radio: {
    width: 22,
    height: 22,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderColor: color.faint,
    borderRadius: radius.pill,
  },
  selectedRadio: { borderColor: ACCENT },
  dot: { width: 10, height: 10, borderRadius: radius.pill, backgroundColor: ACCENT },
});
