import { useSettingsStore, type FeedHiddenKind } from '@/core/settings/store';

import { useActivityFeedStore } from './store';

/** From now on the feed shows all posts but these. */
export async function hideKinds(kinds: FeedHiddenKind[]): Promise<void> {
  await useSettingsStore.getState().setFeedHiddenKinds(kinds);
  await useActivityFeedStore.getState().refresh();
}
