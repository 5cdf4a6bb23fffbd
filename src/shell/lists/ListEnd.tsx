import { StyleSheet, View } from 'react-native';

import { space } from '../theme';
import { AppText } from '../widgets/AppText';
import { Button } from '../widgets/Button';
import type { Ink } from '../widgets/look/ink';
import { ListSpinner } from './ListSpinner';

export interface ListEndProps {
  isLoadingMore: boolean;
  hasFailedMore: boolean;
  /** Asks for the next page once more. */
  onRetry(): void;
  color?: Ink;
}

/** The last row of a list that goes on: the next page is on its way, or it didn't come. */
export function ListEnd({ isLoadingMore, hasFailedMore, onRetry, color }: ListEndProps) {
  if (isLoadingMore) return <ListSpinner color={color} />;
  if (!hasFailedMore) return null;
  return (
    <View role="status" accessibilityLiveRegion="polite" style={styles.failed}>
      <AppText color={color ?? 'muted'}>Couldn't load more</AppText>
      <Button kind="line" size="small" label="Try again" onPress={onRetry} />
    </View>
  );
}

const styles = StyleSheet.create({
  failed: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'center',
    columnGap: space.m,
    paddingVertical: space.s,
  },
});
