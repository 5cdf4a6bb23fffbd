/*
 * Draws a centred, muted caption between messages, and nothing for an empty text, so callers can
 * pass one without checking it first.
 */
import { StyleSheet } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

/** Parts what was said at different times. */
export const DividerText = ({ text }: { text: string }) =>
  text !== '' && (
    <AppText type="caption" color="muted" align="center" style={styles.text}>
      {text}
    </AppText>
  );

const styles = StyleSheet.create({ text: { paddingTop: space.xs, paddingBottom: space.m } });
