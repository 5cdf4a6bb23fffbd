/*
 * Draws a row of tabs from `segments` and reports the one pressed. It holds no selection itself:
 * the highlight moves only when the parent passes a new `selected`.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius, size } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

/**
 * The type and the tabs both come from this list, in this order. `as const` keeps the literal
 * names; without it `LiveFeedSegment` would be just `string`.
 */
export const segments = ['media', 'activity'] as const;
export type LiveFeedSegment = (typeof segments)[number];

/**
 * The `Record` makes a segment without a label a type error. The words differ from the keys:
 * `media` reads "Clips" and `activity` reads "Feed".
 */
const labels: Record<LiveFeedSegment, string> = { media: 'Clips', activity: 'Feed' };

interface SegmentPillProps {
  selected: LiveFeedSegment;
  onSelect(segment: LiveFeedSegment): void;
}

/** Floats over both pages of the feed and switches between them. */
export const SegmentPill = ({ selected, onSelect }: SegmentPillProps) => (
  <View role="tablist" style={[styles.pill, selected === 'activity' && styles.onGround]}>
    {segments.map((segment) => {
      const isSelected = segment === selected;
      return (
        <Touchable
          key={segment}
          role="tab"
          aria-selected={isSelected}
          reach={6}
          onPress={() => onSelect(segment)}
          style={[styles.segment, isSelected && styles.selected]}
        >
          <AppText type="actionMedium" color={isSelected ? 'onAccent' : 'soft'}>
            {labels[segment]}
          </AppText>
        </Touchable>
      );
    })}
  </View>
);

/**
 * Leaves a rim of the pill's own ground around the selected segment.
 */
const PADDING = 3;

const styles = StyleSheet.create({
  pill: {
    height: size.headerButton,
    flexDirection: 'row',
    padding: PADDING,
    borderRadius: radius.pill,
    backgroundColor: color.smoke,
  },
  /** Clips show through it, a list of cards would only disturb. */
  onGround: { backgroundColor: color.card },
  segment: { width: 74, alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
  selected: { backgroundColor: color.accent },
});
