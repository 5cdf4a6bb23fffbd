/*
 * Shows the day's score in a large ring, with its label and confidence below. The props demand a
 * score that is a number, so the caller has to rule out null first. Confidence is written out at
 * every level here, also when it is high.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import { bandColor } from '../bands';
import type { ReadinessScore } from '../records';
import { ScoreArc } from '../widgets/ScoreArc';

/** The one number of the day. */
export function WellnessHero({ score, band, label, confidence }: ReadinessScore & { score: number }) {
  // One colour from the band serves both the ring and the label.
  const ink = bandColor(band);
  return (
    <View style={styles.hero}>
      <ScoreArc score={score} color={ink} size={168} strokeWidth={10}>
        <AppText type="figureXL">{score}</AppText>
        <AppText type="caption" color="muted">
          / 100
        </AppText>
      </ScoreArc>
      <View style={styles.texts}>
        {!!label && (
          <AppText type="head" color={ink} role="heading" aria-level={2}>
            {label.toUpperCase()}
          </AppText>
        )}
        {!!confidence && (
          <AppText type="small" color="muted">
            {`${confidence} confidence`}
          </AppText>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  hero: { alignItems: 'center', gap: space.m, paddingVertical: space.l },
  texts: { alignItems: 'center' },
});
