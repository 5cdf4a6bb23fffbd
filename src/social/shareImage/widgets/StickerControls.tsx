/*
 * Draws the controls for a sticker: a row of colors, a row of chips and a hint on how to use the
 * picture. Swatches and Choices each read the preferences store and write to it with `set`, so no
 * choice travels up through props. The run and its flags decide what is offered, such as a chip
 * for a chart only where there is data for it.
 */
import { StyleSheet, View } from 'react-native';

import { Chip, ChipRow } from '@/shell/form/Chip';
import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

import { runTypeAccent } from '@/running/runTypeAccent';
import type { SharedRun } from '../records';
import { graphicOf, isDarkAccent, LINE_WEIGHTS, type StickerFlags } from '../sticker';
import { STICKER_COLORS, useStickerPrefsStore } from '../store';

/**
 * Read with the stored `lineWeight` as the key, so a new weight needs a name here too.
 */
const LINE_NAMES = { thin: 'Thin', standard: 'Std', bold: 'Bold' };
/**
 * The ring adds 3 of padding and 2 of border on each side, so it measures 40 across.
 */
const SWATCH = 30;

/** How the sticker looks. What is chosen holds for the next ones too. */
export function StickerControls({ run, flags }: { run: SharedRun; flags: StickerFlags }) {
  return (
    <View style={styles.controls}>
      <Swatches auto={runTypeAccent(run.runType)} />
      <Choices hasPr={(run.prKinds?.length ?? 0) > 0} flags={flags} />
      <AppText type="caption" color="soft" align="center">
        Transparent background — in Instagram, add it over your photo with the sticker tool.
      </AppText>
    </View>
  );
}

/**
 * `auto` is the color of the run's type. It fills the swatch whose own color is null, which also
 * carries the icon; the store keeps the key and not the color, so that choice can follow each run.
 * The dark outline is for fixed colors only.
 */
function Swatches({ auto }: { auto: string }) {
  const { colorKey, set } = useStickerPrefsStore();
  return (
    <View role="radiogroup" aria-label="Color" style={styles.swatches}>
      {STICKER_COLORS.map(({ key, color: fill }) => (
        <Touchable
          key={key}
          role="radio"
          aria-label={key}
          aria-checked={key === colorKey}
          onPress={() => set({ colorKey: key })}
          style={styles.touch}
        >
          <View style={[styles.ring, key === colorKey && styles.chosen]}>
            <View style={[styles.swatch, { backgroundColor: fill ?? auto }, fill && isDarkAccent(fill) && styles.dark]}>
              {fill === null && <Icon name="auto-fix" size={size.iconSmall} color="onAccent" />}
            </View>
          </View>
        </Touchable>
      ))}
    </View>
  );
}

/**
 * The selected chart chip follows what graphicOf makes of the preferences and the flags, not the
 * stored variant alone, since a stored variant may not suit this run.
 */
function Choices({ hasPr, flags }: { hasPr: boolean; flags: StickerFlags }) {
  const { set, ...prefs } = useStickerPrefsStore();
  const { showTime, showPace, showPr, lineWeight, routeOnly } = prefs;
  const graphic = graphicOf(prefs, flags);
  const isWide = prefs.layout === 'horizontal';
  // Steps through the weights in a circle: with three of them, index 2 leads to 3 % 3 = 0. A
  // weight that isn't in the list has index -1 and leads to the first one.
  const nextWeight = LINE_WEIGHTS[(LINE_WEIGHTS.indexOf(lineWeight) + 1) % LINE_WEIGHTS.length]!;
  // Both charts share the one field `variant`, so choosing one drops the other. Pressing the
  // selected chart goes back to the route.
  const chart = (kind: 'splits' | 'elevation') => ({
    selected: graphic === kind,
    onPress: () => set({ variant: graphic === kind ? 'route' : kind }),
  });
  /** Means nothing where only the graphic is drawn. */
  const figure = (isOn: boolean, onPress: () => void) => ({
    selected: isOn && !routeOnly,
    disabled: routeOnly,
    onPress,
  });
  // With `routeOnly` the figure chips are disabled and look unselected, but their stored values
  // stay and show again afterwards. Without a graphic there is nothing to show alone, to set wide
  // or to draw with a line, so those chips are left out. Splits are bars, for which a line weight
  // has no use. The line chip is never selected, because it steps through values instead of
  // switching one on.
  return (
    <ChipRow style={styles.chips}>
      <Chip label="Time" {...figure(showTime, () => set({ showTime: !showTime }))} />
      <Chip label="Pace" {...figure(showPace, () => set({ showPace: !showPace }))} />
      {hasPr && <Chip label="PR" {...figure(showPr, () => set({ showPr: !showPr }))} />}
      {flags.hasSplits && <Chip label="Splits" {...chart('splits')} />}
      {flags.hasElev && <Chip label="Elev" {...chart('elevation')} />}
      {graphic && (
        <>
          <Chip
            label={graphic === 'route' ? 'Route only' : 'Chart only'}
            selected={routeOnly}
            onPress={() => set({ routeOnly: !routeOnly })}
          />
          <Chip label="Wide" {...figure(isWide, () => set({ layout: isWide ? 'vertical' : 'horizontal' }))} />
        </>
      )}
      {graphic && graphic !== 'splits' && (
        <Chip
          label={`Line: ${LINE_NAMES[lineWeight]}`}
          selected={false}
          onPress={() => set({ lineWeight: nextWeight })}
        />
      )}
    </ChipRow>
  );
}

/**
 * The ring has a transparent border when it isn't chosen. Choosing a color then changes only the
 * border's color, and the swatches don't move.
 */
const styles = StyleSheet.create({
  controls: { gap: space.m },
  swatches: { flexDirection: 'row', justifyContent: 'center' },
  touch: { width: size.touch, height: size.touch, alignItems: 'center', justifyContent: 'center' },
  ring: { padding: 3, borderWidth: 2, borderColor: color.transparent, borderRadius: radius.pill },
  chosen: { borderColor: color.text },
  swatch: { width: SWATCH, height: SWATCH, alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
  dark: { borderWidth: 1, borderColor: color.muted },
  chips: { justifyContent: 'center' },
});
