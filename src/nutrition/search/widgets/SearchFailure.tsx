/*
 * Tells that the food database can't be reached and leaves the retry to the caller. The text is an
 * alert and an assertive live region, so a screen reader announces it without being focused.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';

/** Stands above whatever was found before. */
export const SearchFailure = ({ onRetry }: { onRetry(): void }) => (
  <View style={styles.failure}>
    <AppText type="small" color="warn" role="alert" accessibilityLiveRegion="assertive" style={styles.reason}>
      Food database unreachable. Check your connection and try again.
    </AppText>
    <Button label="Try again" size="small" kind="quiet" onPress={onRetry} />
  </View>
);

/**
 * The text takes the width that the button leaves, and wraps there.
 */
const styles = StyleSheet.create({
  failure: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingVertical: space.s,
    paddingHorizontal: space.l,
  },
  reason: { flex: 1 },
});
