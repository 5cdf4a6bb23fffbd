/*
 * A poster that works as a checkbox. The card keeps no state: `isPicked` comes from outside and a
 * tap only reports the id, so the owner has to pass the new state back. `purpose` changes the
 * colours of the tick and its edge, not what a tap does.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { ExercisePoster, type ExercisePosterProps } from '@/exercises/widgets/ExercisePoster';
import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

export interface PickCardProps extends ExercisePosterProps {
  /** Missing for one that the server has yet to hear of: until then it can't be picked. */
  id?: string;
  isPicked: boolean;
  onToggle(id: string): void;
  /** What becomes of the picked ones. */
  purpose?: 'add' | 'remove';
}

/**
 * `memo` compares props one by one, so `onToggle` has to stay the same function between renders,
 * or one tick would redraw all cards. Props not named here go to the poster.
 */
export const PickCard = memo(function PickCard({ id, isPicked, onToggle, purpose = 'add', ...poster }: PickCardProps) {
  const look = looks[purpose];
  return (
    <Touchable
      role="checkbox"
      aria-checked={isPicked}
      disabled={id === undefined}
      onPress={() => id && onToggle(id)}
      style={[styles.touch, id === undefined && styles.pending]}
    >
      <ExercisePoster {...poster} />
      {isPicked && (
        <View aria-hidden style={[styles.edge, { borderColor: look.ground }]}>
          <View style={[styles.mark, { backgroundColor: look.ground }]}>
            <AppText type="actionMedium" color={look.ink}>
              ✓
            </AppText>
          </View>
        </View>
      )}
    </Touchable>
  );
});

/**
 * `ground` is a colour value and `ink` a colour's name for `AppText`; `as const` keeps those names
 * from widening to plain strings.
 */
const looks = {
  add: { ground: color.accent, ink: 'onAccent' },
  remove: { ground: color.danger, ink: 'onDanger' },
} as const;

/**
 * The edge lies over the poster, so ticking doesn't shift the layout, and it takes no touches, so
 * a second tap still reaches the card.
 */
const styles = StyleSheet.create({
  touch: { borderRadius: radius.tile },
  pending: { opacity: 0.6 },
  edge: { position: 'absolute', inset: 0, borderWidth: 2, borderRadius: radius.tile, pointerEvents: 'none' },
  mark: {
    position: 'absolute',
    top: space.s - 2,
    right: space.s - 2,
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
  },
});
