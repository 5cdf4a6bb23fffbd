import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { color, radius, size } from '../theme';
import { AppText } from './AppText';
import { Eased } from './Eased';
import { Touchable } from './Touchable';

export interface SegmentedProps<Key extends string> {
  /** What is chosen here, for a screen reader. */
  label: string;
  options: readonly { key: Key; label: string }[];
  value: Key;
  onChange(key: Key): void;
  style?: StyleProp<ViewStyle>;
}

export function Segmented<Key extends string>({ label, options, value, onChange, style }: SegmentedProps<Key>) {
  return (
    <View role="tablist" aria-label={label} style={[styles.track, style]}>
      {options.map((option) => {
        const isChosen = option.key === value;
        return (
          <Touchable
            key={option.key}
            role="tab"
            aria-selected={isChosen}
            onPress={() => onChange(option.key)}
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
