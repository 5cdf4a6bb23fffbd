import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { SnapScroller } from '@/shell/gestures/SnapScroller';
import { color, maxAppWidth, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

interface SwipeToUndoProps {
  /** There is something to take back. Otherwise the row stays where it is. */
  isDone: boolean;
  onUndo(): void;
  children: ReactNode;
}

const STRIP_WIDTH = 72;

/** A row of an exercise's card, which a swipe to the left moves off its "Undo". The row's check does the same. */
export function SwipeToUndo({ isDone, onUndo, children }: SwipeToUndoProps) {
  const width = Math.min(useWindowDimensions().width, maxAppWidth) - 2 * (space.l + space.s);
  // Once nothing lies beside it, the scroller is back at its beginning by itself.
  const content = width + (isDone ? STRIP_WIDTH : 0);
  return (
    <SnapScroller
      horizontal
      scrollEnabled={isDone}
      snapToInterval={isDone ? STRIP_WIDTH : 0}
      disableIntervalMomentum
      keyboardShouldPersistTaps="handled"
      knownLength={{ visible: width, content }}
      contentContainerStyle={{ width: content }}
    >
      <View style={{ width }}>{children}</View>
      {isDone && (
        <Touchable aria-hidden tabIndex={-1} onPress={onUndo} style={styles.strip}>
          <AppText type="actionSmall" color="bad">
            Undo
          </AppText>
        </Touchable>
      )}
    </SnapScroller>
  );
}

const styles = StyleSheet.create({
  strip: {
    width: STRIP_WIDTH - space.xs,
    marginLeft: space.xs,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.inner,
    backgroundColor: color.badGround,
  },
});
