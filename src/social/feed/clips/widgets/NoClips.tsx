/*
 * Takes the feed's place when there is no clip to show. An error becomes the title itself, under
 * an offline icon; without one the title says that there are no posts. Pulling down and the button
 * both call `onRefresh`.
 */
import { ScrollView, StyleSheet } from 'react-native';

import { RefreshControl } from '@/shell/gestures/RefreshControl';
import { EmptyState } from '@/shell/widgets/EmptyState';

interface NoClipsProps {
  /** Why nobody knows whether there are any. */
  error: string | null;
  top: number;
  onRefresh(): Promise<void>;
}

export const NoClips = ({ error, top, onRefresh }: NoClipsProps) => (
  <ScrollView
    refreshControl={<RefreshControl onRefresh={onRefresh} tintColor="text" progressViewOffset={top} />}
    contentContainerStyle={styles.content}
  >
    <EmptyState
      icon={error ? 'wifi-off' : 'play-box-outline'}
      title={error ?? 'No posts yet'}
      actions={[{ label: 'Try again', icon: 'refresh', onPress: () => void onRefresh() }]}
    />
  </ScrollView>
);

const styles = StyleSheet.create({ content: { flexGrow: 1, justifyContent: 'center' } });
