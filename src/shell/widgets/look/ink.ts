import { StyleSheet } from 'react-native';

import { color } from '../../theme';

export type ColorName = keyof typeof color;

/** A colour by its name in the theme, or a value of the theme's tables (a run's own colour, for example). */
export type Ink = ColorName | `#${string}`;

const isName = (ink: Ink): ink is ColorName => ink in color;

export const inkValue = (ink: Ink): string => (isName(ink) ? color[ink] : ink);

const named = StyleSheet.create(
  Object.fromEntries(Object.entries(color).map(([name, value]) => [name, { color: value }])) as Record<
    ColorName,
    { color: string }
  >,
);

/** Colours with a ground of their own; the others lie on themselves, thinned. */
const grounds: { [ink in Ink]?: string } = {
  accent: color.accentGround,
  good: color.goodGround,
  warn: color.warnGround,
  bad: color.badGround,
  soft: color.control,
};

/** What lies behind a word in this colour. */
export const groundOf = (ink: Ink): string => grounds[ink] ?? `${inkValue(ink)}1f`;

/** The style of text in this colour. */
export const inkStyle = (ink: Ink) => (isName(ink) ? named[ink] : { color: ink });
