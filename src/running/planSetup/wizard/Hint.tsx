/*
 * Small text set off from what is above it, muted unless the caller's color, spread after the
 * default, replaces that.
 */
import { StyleSheet } from 'react-native';

import { space } from '@/shell/theme';
import { AppText, type AppTextProps } from '@/shell/widgets/AppText';

/** Explains what stands above it. */
export const Hint = (text: Pick<AppTextProps, 'color' | 'children'>) => (
  <AppText type="small" color="muted" {...text} style={styles.hint} />
);

const styles = StyleSheet.create({ hint: { marginTop: space.m } });
