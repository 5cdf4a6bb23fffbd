import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Picture } from '@/exercises/widgets/Picture';
import { Icon } from '@/shell/widgets/Icon';
import { useCachedMediaUri } from '@/shell/widgets/useCachedMediaUri';

const nothing = () => {};

/** A photo, or what stands for a film; a sign where there is no picture. */
export function Still({ address, fit }: { address: string | null; fit: 'cover' | 'contain' }) {
  const uri = useCachedMediaUri(address, { download: true });
  const [failedUri, setFailedUri] = useState<string | null>(null);
  if (uri && uri !== failedUri) {
    return <Picture source={{ uri }} fit={fit} onLoad={nothing} onError={() => setFailedUri(uri)} />;
  }
  return (
    <View style={styles.nothing}>
      <Icon name="image-off-outline" size={32} color="muted" />
    </View>
  );
}

const styles = StyleSheet.create({
  nothing: { position: 'absolute', inset: 0, alignItems: 'center', justifyContent: 'center' },
});
