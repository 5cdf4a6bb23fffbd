import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { AdaptiveExerciseMedia } from '@/exercises/widgets/AdaptiveExerciseMedia';
import { color, radius, type } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { gradient } from '@/shell/widgets/look/gradient';
import { Touchable } from '@/shell/widgets/Touchable';

import type { WorkoutExerciseItem } from '../records';
import { fallbackColorForItem, getWeightBadgeLabel, initialsForItem } from './tileRules';

export const TILE_HEIGHT = 116;

export interface ExerciseTileProps {
  item: WorkoutExerciseItem;
  width: number;
  isSelected: boolean;
  /** How many of the sets are ticked off, where somebody ticks them. */
  completed?: number;
  total?: number;
  onPress?(item: WorkoutExerciseItem): void;
}

export const ExerciseTile = memo(function ExerciseTile(props: ExerciseTileProps) {
  const { item, width, isSelected, completed, total, onPress } = props;
  const weight = getWeightBadgeLabel(item);
  const progress = completed === undefined ? '' : `, ${completed} of ${total} sets complete`;
  return (
    <Touchable
      role="button"
      aria-label={`${item.name}${progress}`}
      aria-expanded={isSelected}
      onPress={() => onPress?.(item)}
      style={[styles.tile, { width }]}
    >
      <ExerciseTileMedia item={item} />
      <View style={[styles.cover, isSelected && styles.selected]}>
        <AppText
          type="caption"
          color="onDanger"
          numberOfLines={2}
          maxFontSizeMultiplier={NAME_GROWTH}
          style={styles.name}
        >
          {item.name}
        </AppText>
      </View>
      {Boolean(total) && (
        <AppText
          type="caption"
          color={isSelected ? 'accent' : 'text'}
          align="center"
          maxFontSizeMultiplier={BADGE_GROWTH}
          style={[styles.badge, styles.progress]}
        >
          {completed}/{total}
        </AppText>
      )}
      {weight && (
        <AppText
          type="caption"
          color="onDanger"
          align="center"
          numberOfLines={1}
          maxFontSizeMultiplier={BADGE_GROWTH}
          style={[
            styles.badge,
            styles.weight,
            { fontSize: fittingSize(weight, width - (total ? BESIDE_PROGRESS : BESIDE_NOTHING)) },
          ]}
        >
          {weight}
        </AppText>
      )}
    </Touchable>
  );
});

function ExerciseTileMedia({ item }: { item: WorkoutExerciseItem }) {
  const picture = item.thumbnailSmallUrl ?? item.thumbnailUrl;
  if (picture) return <AdaptiveExerciseMedia imageSource={picture} coverAspectThreshold={1.8} style={styles.picture} />;
  return (
    <View style={[styles.filling, styles.initials, { backgroundColor: fallbackColorForItem(item) }]}>
      <AppText type="figureM" color="onDanger" style={styles.letters}>
        {initialsForItem(item)}
      </AppText>
    </View>
  );
}

/** With large text, the weight stands below the count of the sets, and the exercise's name still has room under both. */
const BADGE_GROWTH = 1.3;
/** Beyond it, words such as "Overhead" would break in the middle. */
const NAME_GROWTH = 1.2;
const BADGE_EDGE = 5;
const BADGE_INSET = 6;
const PROGRESS_WIDTH = 28;
/** How much narrower than its tile the text of the weight has to be, without and with the badge beside it. */
const BESIDE_NOTHING = 2 * (BADGE_EDGE + BADGE_INSET);
const BESIDE_PROGRESS = BESIDE_NOTHING + PROGRESS_WIDTH + BADGE_EDGE;

/** Browsers don't shrink text by themselves, and measuring each badge would slow the list down. */
const fittingSize = (label: string, room: number) =>
  Math.max(9, Math.min(type.caption.fontSize, (2 * room) / label.length));

const styles = StyleSheet.create({
  tile: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignContent: 'flex-start',
    rowGap: 2,
    height: TILE_HEIGHT,
    padding: BADGE_EDGE,
    overflow: 'hidden',
    borderRadius: radius.tile,
    backgroundColor: color.card,
  },
  filling: { position: 'absolute', inset: 0 },
  // The tile cuts it already, and to cut twice costs long lists time.
  picture: { position: 'absolute', inset: 0, overflow: 'visible' },
  initials: { alignItems: 'center', justifyContent: 'center' },
  letters: { opacity: 0.72 },
  // Above the picture, so that it reaches to the tile's rounded corners.
  cover: {
    position: 'absolute',
    inset: 0,
    justifyContent: 'flex-end',
    paddingHorizontal: 6,
    paddingBottom: 6,
    borderWidth: 1,
    borderColor: color.outline,
    borderRadius: radius.tile,
    pointerEvents: 'none',
    ...gradient(`to top, ${color.onAccent}e6, ${color.transparent} 48%`),
  },
  selected: { borderWidth: 1.5, borderColor: color.accent },
  badge: {
    paddingHorizontal: BADGE_INSET - 1,
    overflow: 'hidden',
    borderRadius: radius.pill,
    fontWeight: '700',
    fontVariant: ['tabular-nums'],
  },
  progress: { minWidth: PROGRESS_WIDTH, lineHeight: 20, backgroundColor: color.ground },
  weight: {
    marginLeft: 'auto',
    minWidth: 36,
    lineHeight: 21,
    borderWidth: 1,
    borderColor: `${color.onDanger}40`,
    backgroundColor: color.weight,
    opacity: 0.94,
  },
  name: {
    fontWeight: '700',
    lineHeight: 14,
    textShadowColor: color.onAccent,
    textShadowOffset: { width: 0, height: 1 },
    textShadowRadius: 3,
  },
});
