import { RefreshControl as NativeRefreshControl } from 'react-native';

import { color } from '../theme';
import { inkValue } from '../widgets/look/ink';
import type { RefreshControlProps } from './RefreshControl.types';
import { useRefreshing } from './useRefreshing';

/** Pull to refresh, for the `refreshControl` of every scroller. */
export function RefreshControl({ onRefresh, refreshing, tintColor = 'accent', ...native }: RefreshControlProps) {
  const running = useRefreshing({ onRefresh, refreshing });
  return (
    <NativeRefreshControl
      {...native}
      refreshing={running.refreshing}
      onRefresh={() => void running.refresh()}
      tintColor={inkValue(tintColor)}
      colors={[inkValue(tintColor)]}
      progressBackgroundColor={color.raised}
    />
  );
}
