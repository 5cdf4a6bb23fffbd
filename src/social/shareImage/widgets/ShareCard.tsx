/*
 * Lays a run out on a card of fixed size, from the brand at the top to the runner's name at the
 * bottom. The texts for tag, headline, goal and figures come from cardTexts and are only placed
 * and coloured here. onDrawn goes straight to RoutePicture, because the map may arrive later than
 * the rest; a capture has to wait for that call.
 */
import { StyleSheet, View } from 'react-native';

import { WEB_SITE } from '@/core/api/address';
import { color, radius, space } from '@/shell/theme';
import type { Ink } from '@/shell/widgets/look/ink';

import { runTypeAccent } from '@/running/runTypeAccent';
import { goalOf, headlineOf, statsOf, tagOf } from '../cardTexts';
import type { SharedRun } from '../records';
import { BrandRow } from './BrandRow';
import { PictureText } from './PictureText';
import { RoutePicture } from './RoutePicture';

/**
 * A shape of 9 to 16, as 324 / 576 = 0.5625. With 22 of padding on both sides 280 remain across,
 * which is exactly the width of RoutePicture, so the two must change together.
 */
export const CARD = { w: 324, h: 576 };

/**
 * Cuts off only the scheme, to keep the footer short.
 */
const site = WEB_SITE.replace(/^https?:\/\//, '');

/** A run as a picture that fills a story. */
export function ShareCard({ run, onDrawn }: { run: SharedRun; onDrawn(): void }) {
  // Colours the tag, the headline, the figures and the route. The brand row keeps the 'accent' ink
  // whatever the type of run.
  const accent = runTypeAccent(run.runType) as Ink;
  const headline = headlineOf(run);
  const goal = goalOf(run);
  return (
    <View style={styles.card}>
      <BrandRow accent="accent" />
      <View style={[styles.tag, { borderColor: accent }]}>
        <PictureText type="over" color={accent}>
          {tagOf(run)}
        </PictureText>
      </View>
      <View>
        <PictureText type="figureXL" color={accent} style={styles.figure}>
          {headline.figure}
        </PictureText>
        <PictureText type="over" color="soft">
          {headline.label}
        </PictureText>
        {goal && (
          <PictureText type="bodyStrong" color={goal.isReached ? 'good' : 'warn'}>
            {goal.text}
          </PictureText>
        )}
      </View>
      <RoutePicture run={run} accent={accent} onDrawn={onDrawn} />
      <View style={styles.stats}>
        {statsOf(run).map(({ label, value }) => (
          <View key={label}>
            <PictureText type="figureM" color={accent} style={styles.stat}>
              {value}
            </PictureText>
            <PictureText type="over" color="muted">
              {label}
            </PictureText>
          </View>
        ))}
      </View>
      <PictureText type="caption" color="muted" numberOfLines={1}>
        @{run.username} · {site}
      </PictureText>
    </View>
  );
}

/**
 * space-between shares out the height that is left, so a card without a goal gets slightly wider
 * gaps and no hole.
 */
const styles = StyleSheet.create({
  card: {
    width: CARD.w,
    height: CARD.h,
    justifyContent: 'space-between',
    paddingVertical: 20,
    paddingHorizontal: 22,
    backgroundColor: color.ground,
  },
  tag: {
    alignSelf: 'flex-start',
    paddingVertical: 2,
    paddingHorizontal: 10,
    borderWidth: 1,
    borderRadius: radius.pill,
  },
  figure: { fontSize: 72, lineHeight: 72 },
  stats: { flexDirection: 'row', gap: space.l },
  // Four of them fit, also after a day of running.
  stat: { fontSize: 24, lineHeight: 28 },
});
