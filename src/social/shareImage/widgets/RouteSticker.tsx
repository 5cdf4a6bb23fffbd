/*
 * Lays out the sticker: the graphic first, then the distance, a line of figures, the records and
 * the brand. The helpers in sticker turn options and flags into a graphic and a form, and the form
 * picks the size of the whole and of its parts. A missing graphic, pace or record is left out, and
 * the rest is centred in the room that remains.
 */
import { StyleSheet, View } from 'react-native';

import { formatDuration } from '@/core/format';
import { radius, space, stickerColor } from '@/shell/theme';
import { Icon } from '@/shell/widgets/Icon';
import type { Ink } from '@/shell/widgets/look/ink';

import { formatPaceCompact, kilometresBare } from '@/running/format';
import { runTypeAccent } from '@/running/runTypeAccent';
import type { SharedRun } from '../records';
import {
  formOf,
  graphicOf,
  isDarkAccent,
  recordsText,
  stickerDims,
  stickerFlags,
  type StickerFlags,
  type StickerOptions,
} from '../sticker';
import { BrandRow } from './BrandRow';
import { PictureText } from './PictureText';
import { StickerGraphic } from './StickerGraphic';

export interface RouteStickerProps {
  post: SharedRun;
  options?: StickerOptions;
  /** The same as `stickerDims` is given for the frame around it. */
  flags?: StickerFlags;
}

/**
 * The graphic takes a fixed part of what stickerDims gives, and the text gets the rest: 400 − 240
 * = 160 of height when vertical, 340 − 160 = 180 of width when wide, and 300 − 240 = 60 for the
 * brand when graphicOnly. Changes here must still fit those frames.
 */
const measures = {
  vertical: { graphic: { width: 300, height: 240 }, figure: 64, unit: 18, line: 17 },
  graphicOnly: { graphic: { width: 300, height: 240 }, figure: 64, unit: 18, line: 17 },
  wide: { graphic: { width: 160, height: 118 }, figure: 40, unit: 14, line: 14 },
};

/** A run without a ground, to lay over a photo: whatever is behind it, it can be read. */
export function RouteSticker({ post, options = {}, flags = stickerFlags(post) }: RouteStickerProps) {
  // Both null and undefined fall back to the colour of the run's type.
  const accent = (options.accent ?? runTypeAccent(post.runType)) as Ink;
  // A dark accent switches the halo and the shadow of the distance to light, and the trophy to
  // white, since it lies on the pill without a halo.
  const isDark = isDarkAccent(accent);
  const graphic = graphicOf(options, flags);
  const form = formOf(options, flags);
  // Must agree with the frame around it. With routeOnly, flags that know of no data give 300 ×
  // 400, while flags with a route give 300 × 300, so differing flags would make the sticker
  // overflow.
  const { w: width, h: height } = stickerDims(options, flags);
  const measure = measures[form];
  // Only an explicit false hides a part; an option that isn't set shows it. Empty text leaves out
  // the pill as well.
  const records = options.showPr === false ? '' : recordsText(post);
  // Each part is its text or false, and the filter drops nothing but false. That is why !! turns a
  // pace of 0 or null into false first. The climb appears only together with the elevation
  // graphic.
  const line = [
    options.showTime !== false && formatDuration(post.durationS),
    options.showPace !== false && !!post.paceSPerKm && `${formatPaceCompact(post.paceSPerKm)}/km`,
    graphic === 'elevation' && post.elevationGainM > 0 && `↑ ${Math.round(post.elevationGainM)} m`,
  ].filter((part) => part !== false);

  return (
    <View style={[styles.sticker, form === 'wide' && styles.wide, { width, height }]}>
      {graphic && (
        <StickerGraphic
          kind={graphic}
          run={post}
          {...measure.graphic}
          accent={accent}
          halo={isDark ? stickerColor.lightHalo : stickerColor.darkHalo}
          weight={options.lineWeight}
        />
      )}
      <View style={styles.stats}>
        {form !== 'graphicOnly' && (
          <>
            <View style={styles.distance}>
              <PictureText
                type="figureXL"
                color={accent}
                style={[sized(measure.figure), isDark ? styles.lightShadow : styles.shadow]}
              >
                {kilometresBare(post.distanceKm * 1000)}
              </PictureText>
              <PictureText type="head" style={[sized(measure.unit), styles.white, styles.shadow]}>
                KM
              </PictureText>
            </View>
            {line.length > 0 && (
              <View style={styles.line}>
                {line.map((part) => (
                  <PictureText key={part} type="figureS" style={[sized(measure.line), styles.white, styles.shadow]}>
                    {part}
                  </PictureText>
                ))}
              </View>
            )}
            {records !== '' && (
              <View style={styles.records}>
                <Icon name="trophy" size={14} color={isDark ? stickerColor.white : accent} />
                <PictureText type="caption" style={[styles.white, styles.recordsText]}>
                  {records}
                </PictureText>
              </View>
            )}
          </>
        )}
        <BrandRow accent={accent} textStyle={[styles.white, styles.shadow]} />
      </View>
    </View>
  );
}

/**
 * The line height grows with the font size and is rounded to a whole number: 64 gives 70 and 17
 * gives 19.
 */
const sized = (fontSize: number) => ({ fontSize, lineHeight: Math.round(fontSize * 1.1) });
/**
 * Has to stand above styles, which calls it while the module loads.
 */
const shadowIn = (textShadowColor: string) => ({
  textShadowColor,
  textShadowOffset: { width: 0, height: 1 },
  textShadowRadius: 4,
});

const styles = StyleSheet.create({
  sticker: { alignItems: 'center', justifyContent: 'center' },
  wide: { flexDirection: 'row' },
  stats: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.xs },
  distance: { flexDirection: 'row', alignItems: 'baseline', gap: space.xs },
  line: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: space.m },
  records: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingVertical: 3,
    paddingHorizontal: 10,
    borderRadius: radius.card,
    backgroundColor: stickerColor.pill,
  },
  recordsText: { flexShrink: 1, fontWeight: '700' },
  white: { color: stickerColor.white },
  shadow: shadowIn(stickerColor.shadow),
  lightShadow: shadowIn(stickerColor.lightHalo),
});
