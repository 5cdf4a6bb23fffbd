import { StyleSheet, type StyleProp, type ViewStyle } from 'react-native';

const outer = /^(margin|flex|alignSelf|width|height|min|max|position|left|right|top|bottom|inset|transform|zIndex)/;

/** As on the phone: the place among its neighbours is the frame's, everything else the scroller's. */
export function splitScrollerStyle(style: StyleProp<ViewStyle>): { around: ViewStyle; inside: ViewStyle } {
  const entries = Object.entries(StyleSheet.flatten(style) ?? {});
  return {
    around: Object.fromEntries(entries.filter(([name]) => outer.test(name))),
    inside: Object.fromEntries(entries.filter(([name]) => !outer.test(name))),
  };
}
