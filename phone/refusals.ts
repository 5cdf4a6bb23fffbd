import { processColor, StyleSheet, type ViewStyle } from 'react-native';

/** What a phone would draw, as the test renderer gives it. */
export type Drawn = null | string | DrawnElement | Drawn[];
interface DrawnElement {
  type: string;
  props: { style?: ViewStyle; 'aria-label'?: string };
  children: Drawn[] | null;
}

const TEXTS = /^(Text|RCTText|RCTVirtualText|TextInput)$/;
const LENGTH =
  /^(width|height|min|max|top|left|right|bottom|inset|margin|padding|gap|rowGap|columnGap|flexBasis|border\w*Radius)/;
const ONE_OF: Record<string, readonly unknown[]> = {
  position: ['absolute', 'relative', 'static'],
  display: ['flex', 'none', 'contents'],
  overflow: ['visible', 'hidden', 'scroll'],
};

function isRefused(name: string, value: unknown): boolean {
  if (value === undefined || value === null) return false;
  if (typeof value === 'number') return !Number.isFinite(value);
  if (ONE_OF[name]) return !ONE_OF[name].includes(value);
  if (typeof value !== 'string') return false;
  if (/color$/i.test(name)) return processColor(value) == null;
  if (name === 'lineHeight' || name === 'fontSize') return true;
  return LENGTH.test(name) && !/^(-?[\d.]+%|auto)$/.test(value);
}

/** What browsers take and a phone's own views refuse: some end the app, others leave a hole in the screen. */
export function findRefusals(drawn: Drawn, parent = 'the screen'): string[] {
  if (!drawn) return [];
  if (Array.isArray(drawn)) return drawn.flatMap((each) => findRefusals(each, parent));
  if (typeof drawn === 'string') return TEXTS.test(parent) ? [] : [`"${drawn}" stands outside of a Text, in ${parent}`];
  const { type, props, children } = drawn;
  const name = props['aria-label'] ? `${type} "${props['aria-label']}"` : type;
  const styles = Object.entries(StyleSheet.flatten(props.style) ?? {})
    .filter(([style, value]) => isRefused(style, value))
    .map(([style, value]) => `${name} has the style ${style}: ${String(value)}`);
  return [...styles, ...findRefusals(children, type)];
}
