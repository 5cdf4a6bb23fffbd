/*
 * Shows today's readiness from the store as a compact card that can be expanded in place. Showing
 * the screen or a new sync starts a load; until it settles, the store's flags decide between a
 * placeholder and nothing at all. With a score, the summary leads to the wellness page, and the
 * chevron beside it reveals the components and the advice on lifting.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { color, duration, radius, size, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Eased } from '@/shell/widgets/look/Eased';
import { Icon } from '@/shell/widgets/Icon';
import { IconButton } from '@/shell/widgets/IconButton';
import { inkValue } from '@/shell/widgets/look/ink';
import { Touchable } from '@/shell/widgets/Touchable';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

import { bandColor, limiterLabel, scoreColor } from '../bands';
import type { ReadinessComponent, ReadinessScore, Signal } from '../records';
import { useReadinessStore } from '../store';
import { useReadinessUpkeep } from '../useReadinessUpkeep';
import { ReadinessLabel } from './ReadinessLabel';
import { ScoreArc } from './ScoreArc';

/**
 * Shorter than the labels on the wellness page, since all the chips share one row.
 */
const shortLabel: Record<Signal, string> = { hrv: 'HRV', rhr: 'RHR', sleep: 'SLEEP', load: 'LOAD' };

/** As high as the card with two lines of advice, so that nothing moves when the answer comes. */
const HEIGHT = 80;

/** Today's readiness beside other things, and what it is made of for who wants to know. Nothing without a score. */
export function ReadinessCard() {
  const router = useRouter();
  const { readiness, isExpected, hasFailed, loadReadiness } = useReadinessStore();
  // Expanding does more than add the lower part: it also lets the note run to five lines instead
  // of two and names the biggest factor.
  const [isExpanded, setIsExpanded] = useState(false);
  // Stands above the early returns, as hooks must run in every render, and so a card that shows
  // nothing still loads again. The store's own function is passed, since an arrow made here would
  // be new at each render and renew the sync subscription.
  useReadinessUpkeep(loadReadiness);

  // Waits only while a score is likely. If the device's note says the last answer had none,
  // `isExpected` turns false and the space is given up at once; a failed load ends the waiting as
  // well.
  if (!readiness && isExpected && !hasFailed) {
    return (
      <SkeletonPulse>
        <SkeletonBlock width="100%" height={HEIGHT} radius={radius.card} />
      </SkeletonPulse>
    );
  }
  // Covers both a readiness that isn't known and an answer that came without a score. After this
  // line `score` is a number.
  if (!readiness || readiness.score === null) return null;
  const { score, band, confidence, label, limiter, running } = readiness;
  const ink = bandColor(band);
  // Shared by the summary and the expanded part, which both lead to the same page.
  const open = () => router.push('/wellness');
  return (
    <View style={styles.card}>
      <View style={styles.row}>
        <Touchable role="link" onPress={open} style={styles.summary}>
          <ScoreArc score={score} color={ink} size={56} strokeWidth={3.5}>
            <AppText type="figureS">{score}</AppText>
          </ScoreArc>
          <View style={styles.texts}>
            <ReadinessLabel label={label} confidence={confidence} color={ink} />
            <AppText type="small" color="soft" numberOfLines={isExpanded ? 5 : 2}>
              {running.note}
              {isExpanded && !!limiter && `  Biggest factor: ${limiterLabel(limiter)}.`}
            </AppText>
          </View>
        </Touchable>
        <IconButton
          icon={isExpanded ? 'chevron-up' : 'chevron-down'}
          label={isExpanded ? 'Less about your readiness' : 'More about your readiness'}
          onPress={() => setIsExpanded(!isExpanded)}
        />
      </View>
      {isExpanded && (
        // For the finger only: keys and screen readers have the link above.
        <Touchable accessible={false} tabIndex={-1} onPress={open}>
          <Eased at={1} enters="quad" opacity={[0, 1]} duration={duration.base} style={styles.more}>
            <More {...readiness} />
          </Eased>
        </Touchable>
      )}
    </View>
  );
}

/**
 * Gets the whole readiness spread in. Either half may be missing: no components leave out the
 * chips, and an empty note leaves out the lifting line.
 */
const More = ({ components, limiter, lifting }: ReadinessScore) => (
  <>
    {components.length > 0 && (
      <View style={styles.chips}>
        {components.map((component) => (
          <Chip key={component.key} component={component} isLimiter={component.key === limiter} />
        ))}
      </View>
    )}
    {!!lifting.note && (
      <View style={styles.lifting}>
        <Icon name="dumbbell" size={size.iconSmall} color="muted" />
        <AppText type="small" color="soft" numberOfLines={2} style={styles.texts}>
          {lifting.note}
        </AppText>
      </View>
    )}
  </>
);

/**
 * Coloured by the component's own score, while the ring above takes the band's colour. The limiter
 * stands out by a half-transparent border in that same colour.
 */
function Chip({ component, isLimiter }: { component: ReadinessComponent; isLimiter: boolean }) {
  const ink = scoreColor(component.score);
  return (
    <View style={[styles.chip, isLimiter && { borderColor: `${inkValue(ink)}88` }]}>
      <AppText type="figureS" color={ink}>
        {Math.round(component.score)}
      </AppText>
      <AppText type="over" color="soft">
        {shortLabel[component.key]}
      </AppText>
    </View>
  );
}

/**
 * The height is only a minimum, equal to the placeholder's, so the card can grow when expanded.
 * Chips have a transparent border throughout, so that the limiter's coloured one doesn't shift
 * them.
 */
const styles = StyleSheet.create({
  card: {
    minHeight: HEIGHT,
    gap: space.m,
    paddingVertical: space.m,
    paddingLeft: space.m,
    paddingRight: space.xs,
    ...surface.card,
  },
  row: { flexDirection: 'row', alignItems: 'center' },
  summary: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: space.m, borderRadius: radius.inner },
  texts: { flex: 1, gap: 2 },
  more: { gap: space.m, paddingRight: space.s },
  chips: { flexDirection: 'row', gap: space.s },
  chip: {
    flex: 1,
    alignItems: 'center',
    paddingVertical: space.s,
    borderWidth: 1,
    borderColor: color.transparent,
    borderRadius: radius.inner,
    backgroundColor: color.control,
  },
  lifting: { flexDirection: 'row', alignItems: 'center', gap: space.s },
});
