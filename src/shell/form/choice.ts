import { StyleSheet } from 'react-native';

import { radius } from '../theme';
import type { Ink } from '../widgets/look/ink';
import { ACCENT, ACCENT_BG, BG, BORDER } from './palette';

/** How a card that can be chosen looks, by whether it is. */
export const choice = StyleSheet.create({
  card: { borderWidth: 1, borderColor: BORDER, borderRadius: radius.inner, backgroundColor: BG },
  selected: { borderColor: ACCENT, backgroundColor: ACCENT_BG },
});

export const choiceInk = (selected: boolean): { label: Ink; desc: Ink } =>
  selected ? { label: 'accent', desc: 'accentDim' } : { label: 'text', desc: 'muted' };
