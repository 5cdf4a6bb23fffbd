/*
 * Throws confetti over a race card once, when the card first comes into view. `RaceBurst` waits
 * for that moment, `Confetti` asks `celebrate` whether this post still has its turn, and each
 * `BurstPiece` then falls on its own delay. The set of celebrated ids lives in the module, so a
 * card that is mounted again stays quiet.
 */
import { useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';

import { color, runAccentColor } from '@/shell/theme';
import { prefersReducedMotion } from '@/shell/widgets/look/reducedMotion';

import { useIsInView } from '../../list/cardsInView';
import { useProgress } from './useProgress';

const PIECES = 14;
const palette = [runAccentColor.race, color.accent, color.info, color.warn, color.bad];

/** Races that have been celebrated since the app started. */
const celebrated = new Set<string>();

/**
 * The id is recorded even with reduced motion, so the burst is not made up for later.
 */
function celebrate(postId: string): boolean {
  const isFirst = !celebrated.has(postId);
  celebrated.add(postId);
  return isFirst && !prefersReducedMotion();
}

/** Confetti over a race, the first time that it is seen. Give it the post's id as its `key`. */
export function RaceBurst({ postId }: { postId: string }) {
  const isInView = useIsInView(postId);
  // Lists draw their cards long before anybody sees them.
  const [isSeen, setIsSeen] = useState(false);
  // Setting state while rendering makes React render again at once, and `!isSeen` ends the loop.
  // The flag stays true when the card leaves view, and it is not tied to `postId`, hence the
  // `key`.
  if (isInView && !isSeen) setIsSeen(true);
  return isSeen && <Confetti postId={postId} />;
}

function Confetti({ postId }: { postId: string }) {
  // Asked once per mount and kept: a second call for the same id returns false and would take the
  // confetti away mid-fall.
  const [isFirst] = useState(() => celebrate(postId));
  if (!isFirst) return null;
  return (
    <View aria-hidden style={styles.band}>
      {Array.from({ length: PIECES }, (_, index) => (
        <BurstPiece key={index} index={index} />
      ))}
    </View>
  );
}

function BurstPiece({ index }: { index: number }) {
  // The last piece, index 13, starts after 585 ms and lands at 1685 ms.
  const t = useProgress({ delay: index * 45, duration: 1100 });
  // Remainders scatter the pieces without chance, so every render agrees. Drift lies between -12
  // and 11: index 2 gives 74 % 24 - 12 = -10.
  const drift = ((index * 37) % 24) - 12;
  const to = (end: number) => t.interpolate({ inputRange: [0, 1], outputRange: [0, end] });
  const turn = t.interpolate({ inputRange: [0, 1], outputRange: ['0deg', index % 2 === 1 ? '260deg' : '-260deg'] });
  const [width, height] = index % 3 === 0 ? [8, 5] : [6, 9];
  return (
    <Animated.View
      style={[
        styles.piece,
        {
          left: `${8 + ((index * 61) % 84)}%`,
          width,
          height,
          backgroundColor: palette[index % palette.length],
          opacity: t.interpolate({ inputRange: [0, 0.75, 1], outputRange: [1, 1, 0] }),
          transform: [{ translateX: to(drift) }, { translateY: to(90) }, { rotate: turn }],
        },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  band: { position: 'absolute', top: 0, left: 0, right: 0, height: 130, overflow: 'hidden', pointerEvents: 'none' },
  piece: { position: 'absolute', top: -6, borderRadius: 2 },
});
