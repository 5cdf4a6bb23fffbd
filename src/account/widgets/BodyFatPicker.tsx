/*
 * Lets somebody give their body fat by tapping a card for a rough range or by typing a number.
 * Both ways end in the same text, which the parent owns: a card sends the midpoint of its band as
 * a string, the field sends what was typed. The chosen card, the badge and the problem line are
 * worked out again from that text on each render, so they can't drift apart from it.
 */
import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, TextInput, View, type LayoutChangeEvent } from 'react-native';

import { useTypeStyles } from '@/shell/fonts/typeface';
import { FieldProblem } from '@/shell/form/FieldProblem';
import { numberInput, readNumber } from '@/shell/form/typedNumber';
import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

import { BODY_FAT, BODY_FAT_BANDS, bodyFatBandOf, type BodyFatBand } from '../bodyFat';

interface BodyFatPickerProps {
  /** A percentage as somebody types it; the one who saves it reads the number. */
  value: string;
  /**
   * Gets raw text, which may be empty, half typed or out of range. A tapped card sends text too: a
   * midpoint of 18.5 arrives as "18.5".
   */
  onChange(value: string): void;
}

/** Most people know roughly what they look like, few know their number. */
export function BodyFatPicker({ value, onChange }: BodyFatPickerProps) {
  // The cards compare with this by identity, so it has to be one of the objects in BODY_FAT_BANDS
  // and not a copy. Without a band no card is chosen and the badge stays away.
  const band = bodyFatBandOf(value);
  // Needed to scroll by hand, once the place of the first band is known.
  const bands = useRef<ScrollView>(null);
  // The band that it begins with may lie beyond the edge.
  const [first] = useState(band);
  // The x counts from the start of the row, because the measured view is a direct child of the
  // scrolled content. Stopping short of it by space.xxxl leaves a piece of the card before it in
  // sight, a hint that the row goes both ways. It hangs on the band of the first render, so
  // choosing another card later doesn't move the row to that one.
  const showFirst = ({ nativeEvent }: LayoutChangeEvent) =>
    bands.current?.scrollTo({ x: nativeEvent.layout.x - space.xxxl, animated: false });
  // The badge's border adds 55 to the band's colour as a hexadecimal alpha: 85 of 255, about a
  // third. That needs colours written with six hex digits; a named or short one would break.
  return (
    <View style={styles.picker}>
      <ScrollView
        ref={bands}
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        style={styles.scroller}
        contentContainerStyle={styles.cards}
      >
        {BODY_FAT_BANDS.map((one) => (
          <View key={one.label} onLayout={one === first ? showFirst : undefined}>
            <BandCard band={one} isChosen={one === band} onPress={() => onChange(String(one.midpoint))} />
          </View>
        ))}
      </ScrollView>
      <ExactValue value={value} onChange={onChange} />
      <FieldProblem problem={readNumber(value, BODY_FAT).problem} />
      {band && (
        <View style={[styles.badge, { borderColor: `${band.color}55` }]}>
          <View style={[styles.dot, { backgroundColor: band.color }]} />
          <AppText type="small">
            {band.label}
            <AppText type="small" color={band.color}>
              {` · ${band.range}`}
            </AppText>
          </AppText>
        </View>
      )}
    </View>
  );
}

/**
 * The border is there in both states and just changes colour, so choosing a card doesn't shift its
 * content by the border's width. The description shows on the chosen card alone, which makes that
 * card taller.
 */
const BandCard = ({ band, isChosen, onPress }: { band: BodyFatBand; isChosen: boolean; onPress(): void }) => (
  <Touchable
    role="radio"
    aria-checked={isChosen}
    aria-label={`${band.label}, ${band.range}`}
    onPress={onPress}
    style={[styles.card, isChosen && { borderColor: band.color }]}
  >
    <View style={[styles.strip, { backgroundColor: band.color }, !isChosen && styles.dim]} />
    <View style={styles.texts}>
      <AppText type="figureS" color={isChosen ? band.color : 'text'}>
        {band.range}
      </AppText>
      <AppText type="small" color={isChosen ? 'text' : 'soft'}>
        {band.label}
      </AppText>
      {isChosen && (
        <AppText type="caption" color="muted">
          {band.description.join('\n')}
        </AppText>
      )}
    </View>
  </Touchable>
);

/**
 * Keeps no text of its own: what it shows is the value from above, so a tapped card fills in the
 * field as well.
 */
function ExactValue({ value, onChange }: BodyFatPickerProps) {
  const type = useTypeStyles();
  // Drives the border of the box. The input has its own outline switched off, so this is what
  // shows the focus.
  const [isFocused, setIsFocused] = useState(false);
  return (
    <View style={[styles.exact, isFocused && styles.focused]}>
      <AppText color="soft">Enter exact value:</AppText>
      <TextInput
        aria-label="Body fat in percent"
        value={value}
        onChangeText={onChange}
        {...numberInput(BODY_FAT)}
        placeholder="e.g. 18.5"
        placeholderTextColor={color.muted}
        cursorColor={color.accent}
        selectionColor={color.accent}
        onFocus={() => setIsFocused(true)}
        onBlur={() => setIsFocused(false)}
        style={[type.body, styles.input]}
      />
      <AppText color="soft">%</AppText>
    </View>
  );
}

/**
 * The scroller's negative margin and the padding of the cards are both space.l and cancel out, so
 * the first card lines up with the field below while the row can scroll to the edge. The input is
 * 2 lower than size.touch because its box adds a border of 1 above and below.
 */
const styles = StyleSheet.create({
  picker: { gap: space.m },
  // The row runs on to the edges of its card.
  scroller: { marginHorizontal: -space.l },
  cards: { gap: space.s, paddingHorizontal: space.l },
  card: {
    flexGrow: 1,
    minWidth: 104,
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: color.line,
    borderRadius: radius.inner,
    backgroundColor: color.ground,
  },
  strip: { height: 4 },
  dim: { opacity: 0.25 },
  texts: { gap: 2, padding: space.m },
  exact: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    minHeight: size.touch,
    paddingHorizontal: space.m,
    borderWidth: 1,
    borderColor: color.outline,
    borderRadius: radius.field,
  },
  focused: { borderColor: color.accent },
  input: { flex: 1, minWidth: 0, minHeight: size.touch - 2, padding: 0, color: color.text, outlineWidth: 0 },
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: space.s,
    paddingVertical: space.xs,
    paddingHorizontal: space.m,
    borderWidth: 1,
    borderRadius: radius.pill,
  },
  dot: { width: 8, height: 8, borderRadius: radius.pill },
});
