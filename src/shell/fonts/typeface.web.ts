import iconFont from '@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/MaterialCommunityIcons.ttf';
import { StyleSheet, type TextStyle } from 'react-native';

import { type, type TypeName } from '../theme';
import { addPageStyle } from '../widgets/look/addPageStyle';
import figureFont from './barlow-semi-condensed-600.woff2';
import emoji from './emoji.woff2';
import { iconFamily } from './iconFamily';
import signsBold from './signs-700.woff2';
import signs from './signs-400.woff2';
import type { UseIconFace, UseTypeStyles } from './typeface.types';

const face = (family: string, source: number | string, rest: string) =>
  `@font-face{font-family:${family};src:url(${source});${rest}}`;

/** What `emoji.woff2` has: without one of these in a text, no browser fetches it. */
const EMOJI =
  'U+26A1,U+270F,U+2764,U+1F319,U+1F3A4,U+1F3C1,U+1F3CB,U+1F440,U+1F4AA,U+1F4C4,U+1F4F7,U+1F512,U+1F525,U+1F602';

addPageStyle(
  // The one weight stands for all, so that the browser doesn't thicken it a second time.
  face('BarlowSemiCondensed', figureFont, 'font-weight:100 900;font-display:swap') +
    face(iconFamily, iconFont, 'font-display:block') +
    // Arrows, marks and the like, fetched only where the device's own fonts lack them.
    face('Signs', signs, 'font-weight:400;font-display:swap') +
    face('Signs', signsBold, 'font-weight:700;font-display:swap') +
    face('Emoji', emoji, `font-display:swap;unicode-range:${EMOJI}`) +
    // Before the device's fonts: where none has it, a label would keep the box that it was first drawn with.
    face('WidePlus', signs, 'font-weight:400;font-display:block;unicode-range:U+FF0B') +
    face('WidePlus', signsBold, 'font-weight:700;font-display:block;unicode-range:U+FF0B'),
);

const ownFace =
  'WidePlus, -apple-system, BlinkMacSystemFont, "Segoe UI", Roboto, Helvetica, Arial, sans-serif, Signs, ' +
  '"Apple Color Emoji", "Segoe UI Emoji", "Noto Color Emoji", Emoji';

const typeStyles = StyleSheet.create(
  Object.fromEntries(
    Object.entries(type).map(([name, style]) => [
      name,
      'fontFamily' in style
        ? { ...style, fontFamily: `${style.fontFamily}, ${ownFace}`, fontWeight: '700' }
        : { ...style, fontFamily: ownFace },
    ]),
  ) as Record<TypeName, TextStyle>,
);

export const useTypeStyles: UseTypeStyles = () => typeStyles;

export const useIconFace: UseIconFace = () => true;
