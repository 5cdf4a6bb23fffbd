/*
 * Draws a track of equally wide segments of which one is chosen, marked up as tabs. The choice
 * belongs to the parent, which gets the tapped value through `onChange` and passes it back as
 * `value`.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius, size } from '../theme';
import { AppText } from '../widgets/AppText';
import { Eased } from '../widgets/look/Eased';
import { Touchable } from '../widgets/Touchable';
import { BG, BORDER } from './palette';

export interface SegmentedProps<Value extends string> {
  options: readonly { value: Value; label: string }[];
  /**
   * Where it matches none of the options, no segment is marked.
   */
  value: Value;
  /**
   * Is also called when the chosen segment is tapped again.
   */
  onChange(value: Value): void;
  /** What is chosen here, for a screen reader; without it the choices themselves say so. */
  label?: string;
  /** Stands on a card, where the usual track wouldn't show; otherwise on the bare ground, as the tabs of a screen do. */
  onCard?: boolean;
}

/**
 * Without a `label`, options named "Day" and "Week" make the track's name "Day, Week". Only a
 * missing label is replaced, not an empty one.
 */
export function Segmented<Value extends string>({ options, value, onChange, label, onCard }: SegmentedProps<Value>) {
  return (
    <View
      role="tablist"
      aria-label={label ?? options.map((option) => option.label).join(', ')}
      style={[styles.track, onCard && styles.onCard]}
    >
      {options.map((option) => {
        // Each segment has a fill of its own, so a change fades one out and the other in. The fill
        // comes before the text and thus lies behind it, and being absolute it takes no room.
        const isChosen = option.value === value;
        return (
          <Touchable
            key={option.value}
            role="tab"
            aria-selected={isChosen}
            onPress={() => onChange(option.value)}
            reach={4}
            style={styles.segment}
          >
            <Eased at={isChosen ? 1 : 0} opacity={[0, 1]} style={styles.chosen} />
            <AppText
              type="actionMedium"
              color={isChosen ? 'onAccent' : 'soft'}
              numberOfLines={1}
              style={!isChosen && styles.light}
            >
              {option.label}
            </AppText>
          </Touchable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  track: {
    flexDirection: 'row',
    minHeight: size.touch,
    padding: 3,
    borderRadius: radius.pill,
    backgroundColor: color.card,
  },
  onCard: { borderWidth: 1, borderColor: BORDER, backgroundColor: BG },
  segment: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 4,
    borderRadius: radius.pill,
  },
  chosen: { position: 'absolute', inset: 0, borderRadius: radius.pill, backgroundColor: color.accent },
  light: { fontWeight: '500' },
});
