import { useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, View } from 'react-native';

import { useIsOnline } from '@/core/connectivity';

import { space } from '../theme';
import { AppText } from '../widgets/AppText';
import { Button } from '../widgets/Button';
import type { Ink } from '../widgets/look/ink';
import { ListSpinner } from './ListSpinner';

export interface ListEndProps {
  isLoadingMore: boolean;
  hasFailedMore: boolean;
  /** Asks for the next page once more; missing where the rest has come by another way. */
  onRetry: (() => void) | null | undefined;
  color?: Ink;
}

/** After each failure it is twice as long: a server that is down would otherwise hear from every phone all the time. */
const FIRST_PAUSE_MS = 10_000;

/** The last row of a list that goes on: the next page is on its way, or it didn't come and is asked for again. */
export function ListEnd({ isLoadingMore, hasFailedMore, onRetry, color }: ListEndProps) {
  const isOnline = useIsOnline();
  const failures = useRef(0);
  const retry = useEffectEvent(() => onRetry?.());
  useEffect(() => {
    if (isLoadingMore) return;
    if (!hasFailedMore) failures.current = 0;
    else if (isOnline) {
      const next = setTimeout(() => retry(), FIRST_PAUSE_MS * 2 ** failures.current++);
      return () => clearTimeout(next);
    }
  }, [isLoadingMore, hasFailedMore, isOnline]);

  if (isLoadingMore) return <ListSpinner color={color} />;
  if (!hasFailedMore || !onRetry) return null;
  return (
    <View role="status" accessibilityLiveRegion="polite" style={styles.failed}>
      <AppText color={color ?? 'muted'}>Couldn't load more</AppText>
      <Button kind="line" size="small" label="Try again" onPress={() => onRetry()} />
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
