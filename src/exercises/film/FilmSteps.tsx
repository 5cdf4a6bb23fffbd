import { StyleSheet, View } from 'react-native';

import { color, size } from '@/shell/theme';
import { useIsSettling } from '@/shell/useIsSettling';
import { AppText } from '@/shell/widgets/AppText';
import { StillView } from '@/shell/widgets/press/StillView';
import { Touchable } from '@/shell/widgets/Touchable';

export interface FilmStepsProps {
  /** Counted from 1. */
  position: number;
  count: number;
  /** Missing where the list begins. */
  onPrevious?(): void;
  /** Missing where the list ends. */
  onNext?(): void;
  /** The next step finishes what is played. */
  isNextDone?: boolean;
}

/** Leads through the exercises of a player, in the last row of its panel. */
export function FilmSteps({ position, count, onPrevious, onNext, isNextDone = false }: FilmStepsProps) {
  // "Done" comes in the place of "Next", where somebody may be tapping twice.
  const isSettling = useIsSettling(isNextDone);
  return (
    <View style={styles.row}>
      <Touchable
        role="button"
        aria-label="Previous exercise"
        disabled={!onPrevious}
        onPress={onPrevious}
        style={({ pressed }) => [styles.step, pressed && styles.pressed, !onPrevious && styles.off]}
      >
        <AppText type="actionMedium" color="accent">
          {'‹  Prev'}
        </AppText>
      </Touchable>
      <AppText type="figureS" align="center" style={styles.position}>
        {`${position} / ${count}`}
      </AppText>
      <StillView isStill={isSettling} style={styles.side}>
        {/* Answers over its whole third of the row: more than what is drawn. */}
        <Touchable
          role="button"
          aria-label={isNextDone ? 'Finish workout' : 'Next exercise'}
          disabled={!onNext}
          onPress={onNext}
          style={[styles.step, styles.end, !onNext && styles.off]}
        >
          {({ pressed }) => (
            <View style={[styles.next, pressed && styles.pressed]}>
              <AppText type="actionMedium" color="onAccent">
                {isNextDone ? 'Done  ✓' : 'Next  ›'}
              </AppText>
            </View>
          )}
        </Touchable>
      </StillView>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flex: 1, flexDirection: 'row', alignItems: 'center', minHeight: size.touch },
  side: { flex: 1 },
  step: { flex: 1, height: size.touch, justifyContent: 'center' },
  end: { flex: undefined, alignItems: 'flex-end' },
  pressed: { opacity: 0.6 },
  off: { opacity: 0.35 },
  position: { fontSize: 16 },
  next: {
    minWidth: 84,
    height: size.touch,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 20,
    borderRadius: size.touch / 2,
    backgroundColor: color.accent,
  },
});
