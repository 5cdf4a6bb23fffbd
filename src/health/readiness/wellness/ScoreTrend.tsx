/*
 * Draws the latest scores as a row of bars, each as high as its score and coloured by it, with the
 * first and last day written below. To a screen reader the bars are one image, whose label reads
 * out each day and its rounded score.
 */
import { StyleSheet, View } from 'react-native';

import { radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { inkValue } from '@/shell/widgets/look/ink';

import { Card } from '@/shell/widgets/Card';
import { scoreColor } from '../bands';
import type { ScoredDay } from '../records';
import { shortDay } from './texts';

const MOST_DAYS = 14;

/** The latest scores, one bar a day. Days without one are left out. */
export function ScoreTrend({ scores }: { scores: readonly ScoredDay[] }) {
  // These are the last 14 entries, oldest first, and may span more than 14 calendar days where
  // some had no score.
  const days = scores.slice(-MOST_DAYS);
  const [first, last] = [days[0], days.at(-1)];
  // A single bar shows no trend. The checks on both ends also rule out undefined for the captions.
  if (!first || !last || days.length < 2) return null;
  return (
    <Card title={`LAST ${days.length} DAYS`}>
      <View
        role="img"
        aria-label={days.map(({ date, score }) => `${shortDay(date)}: ${Math.round(score)}`).join(', ')}
        style={styles.bars}
      >
        {days.map(({ date, score }) => (
          <View
            key={date}
            style={[styles.bar, { height: `${Math.max(6, score)}%`, backgroundColor: inkValue(scoreColor(score)) }]}
          />
        ))}
      </View>
      <View style={styles.ends}>
        <AppText type="caption" color="muted">
          {shortDay(first.date)}
        </AppText>
        <AppText type="caption" color="muted">
          {shortDay(last.date)}
        </AppText>
      </View>
    </Card>
  );
}

/**
 * The bars' percentages refer to this height of 64: a score of 50 gives 32, while one of 3 is
 * raised to 6%, or 3.84, and then to the minimum of 4.
 */
const styles = StyleSheet.create({
  bars: { flexDirection: 'row', alignItems: 'flex-end', gap: space.xs, height: 64 },
  bar: { flex: 1, minHeight: 4, borderRadius: radius.mark },
  ends: { flexDirection: 'row', justifyContent: 'space-between', marginTop: -space.xs },
});
